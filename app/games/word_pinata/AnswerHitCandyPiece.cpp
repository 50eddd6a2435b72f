#include "app/games/word_pinata/AnswerHitCandyPiece.h"

#include "app/base/HelpersAndExtensions.h"
#include "engine/physics/Body.h"

COMPONENT(AnswerHitCandyPiece)

void AnswerHitCandyPiece::InitializeCandy(Color color, Ref<Object> destination,
                                          std::function<void()> arrived) {
    constexpr float Force = 5;
    const auto renderer = GetObject()->Get<SpriteRenderer>();
    renderer->sprite = CollectionExtensions::GetRandomEntry(candySprites);
    renderer->color = color;
    GetObject()->Get<Body>()->Push(Vector2{Random::Range(-0.5f, 0.5f), Random::Range(0.5f, 1.f)} * Force);
    Start(Fly(destination, std::move(arrived)));
}

Routine AnswerHitCandyPiece::Fly(Ref<Object> destination, std::function<void()> arrived) {
    constexpr float Speed = 34;
    co_await Seconds(Random::Range(0.5f, 0.9f));
    GetObject()->Get<Body>()->SetEnabled(false);
    Vector2 position = GetObject()->Position().Flat();
    while (position != destination->Position().Flat()) {
        const float step = Speed * float(Clock::FrameLength());
        position = MoveTowards(position, destination->Position().Flat(), step);
        GetObject()->SetPosition(position);
        co_await NextFrame();
    }
    arrived();
    GetObject()->Destroy();
}
