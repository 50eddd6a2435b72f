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
    const auto target = [destination] { return destination->Position().Flat(); };
    for (Vector2 place = GetObject()->Position().Flat(); place != target(); co_await NextFrame()) {
        place = MoveTowards(place, target(), Speed * float(Clock::FrameLength()));
        GetObject()->SetPosition(place);
    }
    arrived();
    GetObject()->Destroy();
}
