#include "app/game_cards/GameCardView.h"

#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"

#include <cmath>
#include <numbers>

using enum Ease::Kind;

static constexpr float NaturalWidth = 200; // of every card, in points

// --- Common to all cards ---

void GameCardView::RegisterButtonCallbacks() {
    auto fit = [this] {
        TopElement->Style().scale = TopElement->Parent()->ContentBox().width / NaturalWidth;
    };
    fit(); // GeometryChanged isn't raised if the container was already laid out for another card
    TopElement->Parent()->On<GeometryChanged>(*this, [fit](GeometryChanged&) { fit(); });
}

void GameCardView::Show() {
    UIView::Show();
    Stop();
    Begin();
}

void GameCardView::Hide() {
    UIView::Hide();
    Stop();
}

void GameCardView::Ended() {
    Stop();
    TopElement->RemoveFromParent();
    UIView::Ended();
}

void GameCardView::Stop() {
    for (auto& movement : movements) movement.Stop();
    movements.clear();
}

void GameCardView::Run(Tween movement) {
    std::erase_if(movements, [](const Tween& each) { return !each.IsActive(); });
    movements.push_back(std::move(movement));
}

void GameCardView::StartSwing(const Ref<Element>& part, Motion motion, const Swing& swing, Ease ease) {
    auto set = [part, motion](float value) {
        if (motion == Motion::Rotation) return part->SetRotation(value);
        Vector3 offset = part->Offset();
        if (motion == Motion::Horizontal)
            offset.x = value;
        else
            offset.y = value;
        part->SetOffset(offset);
    };
    Run(Tweens::Between(-swing.amount, swing.amount, set, swing.seconds)
            .SetEase(ease)
            .SetLoops(Tween::Endless, Tween::Loop::BackAndForth)
            .StartAt(swing.start));
}

void GameCardView::RepeatBriefChange(Range pause, double duration,
                                     const std::function<void(bool isOn)>& change) {
    change(false);
    Run(Sequence()
            .Wait(pause.RandomValue())
            .Call([change] { change(true); })
            .Wait(duration)
            .Call([this, pause, duration, change] { RepeatBriefChange(pause, duration, change); }));
}

// --- The five cards ---

namespace {

// A hungry cloud.
class VavoroVazurAnimationView : public GameCardView {
    using GameCardView::GameCardView;

    void Begin() override {
        StartSwing(Part("VavoroVazur"), Motion::Horizontal, {.amount = 3, .seconds = 7});
        StartSwing(Part("VavoroVazur"), Motion::Vertical, {.amount = 2, .seconds = 5, .start = 1.5});
        StartSwing(Part("FaceContainer"), Motion::Vertical, {.amount = 4, .seconds = 4});
        auto moveMouthInCircle = [mouth = Part("MouthContainer")](float angle) {
            constexpr float radius = 1.5f;
            mouth->SetOffset({radius * std::sin(angle), radius - radius * std::cos(angle), 0});
        };
        Run(Sequence()
                .Then(Tweens::Between(0.f, 2 * std::numbers::pi_v<float>, moveMouthInCircle, 2)
                          .SetEase(InOutSine))
                .Wait(3)
                .SetLoops(Tween::Endless));
        constexpr Range pauseBetweenBlinks{2, 5};
        constexpr double blinkDuration = 0.15;
        RepeatBriefChange(pauseBetweenBlinks, blinkDuration, [this](bool isShut) {
            for (const char* eye : {"LeftEye", "RightEye"}) {
                Part(eye)->SetDisplayed(!isShut);
                Part(std::string(eye) + "Blink")->SetDisplayed(isShut);
            }
        });
    }
};

// Balloons with a friend below them, and another friend in a gift.
class PartyTimeAnimationView : public GameCardView {
    using GameCardView::GameCardView;

    void Begin() override {
        StartSwing(Part("BalloonLeft"), Motion::Vertical, {.amount = 3, .seconds = 1.8}, InOutQuad);
        StartSwing(Part("BalloonRight"), Motion::Vertical, {.amount = 4, .seconds = 2.2, .start = 0.7},
                   InOutQuad);
        StartSwing(Part("BalloonBottom"), Motion::Vertical, {.amount = 2.5f, .seconds = 2, .start = 1.3},
                   InOutQuad);
        StartSwing(Part("FloatingCharacter"), Motion::Vertical,
                   {.amount = 3.5f, .seconds = 2.4, .start = 0.4}, InOutQuad);
        const auto face = Part("FloatingCharacter")->Q("Face");
        constexpr Range pauseBetweenSquints{2, 4};
        constexpr double squintDuration = 0.75;
        RepeatBriefChange(pauseBetweenSquints, squintDuration,
                          [face](bool isSquinting) { SetFaceClass(face, isSquinting ? Squint : Default); });
        HideAndSeek(Part("HidingCharacter"));
    }

    // Blinks, laughs, hides for a while and pops up again.
    void HideAndSeek(const Ref<Element>& character) {
        const auto face = character->Q("Face");
        face->SetOffset({});
        character->SetOffset({});
        const auto squint = [face] { SetFaceClass(face, Squint); };
        const auto relax = [face] { SetFaceClass(face, Default); };
        const auto smile = [face] { SetFaceClass(face, Smile); };
        constexpr float hiddenOffset = 30, laughingOffset = -3; // in points, downwards

        Sequence cycle;
        cycle.Call(squint).Wait(0.15).Call(relax).Wait(0.3);
        cycle.Call(smile);
        for (int laugh = 0; laugh < 3; ++laugh)
            cycle.Then(MoveVertically(face, laughingOffset, 0.1, OutQuad))
                .Then(MoveVertically(face, 0, 0.1, InQuad));
        cycle.Call(relax).Wait(2);
        cycle.Call(squint).Then(MoveVertically(character, hiddenOffset, 0.5, OutBack)).Wait(3);
        cycle.Call(relax).Then(MoveVertically(character, 0, 0.4, OutBack)).Wait(0.5);
        Run(cycle.SetLoops(Tween::Endless));
    }

    // Moves to this offset from the element's usual place.
    static Tween MoveVertically(const Ref<Element>& element, float offset, double seconds, Ease ease) {
        auto set = [element](float value) { element->SetOffset({0, value, 0}); };
        return Tweens::To([element] { return element->Offset().y; }, set, offset, seconds).SetEase(ease);
    }

    static constexpr const char *Default = "face--default", *Squint = "face--default-squint",
                                *Smile = "face--smile-squint";
    static void SetFaceClass(const Ref<Element>& face, const char* name) {
        for (const char* each : {Default, Squint, Smile}) face->SetClass(each, each == name);
    }
};

// A spaceship darts forward and back, and lights run along a letter.
class DozuzAvivuAnimationView : public GameCardView {
    using GameCardView::GameCardView;

    void Begin() override {
        constexpr double interval = 0.2, litDuration = 0.5;
        constexpr float angle = 55.7f * std::numbers::pi_v<float> / 180; // from straight up towards the left
        constexpr float distance = 8;                                    // in points
        const Vector3 farthestOffset{-std::sin(angle) * distance, -std::cos(angle) * distance, 0};
        auto fly = [ship = Part("SpaceShip"), farthestOffset](float progress) {
            ship->SetOffset(farthestOffset * progress);
        };
        Sequence pulse;
        pulse.Then(Tweens::Between(0.f, 1.f, fly, 0.4).SetLoops(2, Tween::Loop::BackAndForth));
        // The letter's circles light up one after another, starting as the ship sets off.
        for (int i = 0;; ++i) {
            const auto circle = Part("Circle" + std::to_string(i + 1));
            if (!circle) break;
            const auto turnOn = [circle] { circle->AddClass("space-trace-circle--active"); };
            const auto turnOff = [circle] { circle->RemoveClass("space-trace-circle--active"); };
            turnOff();
            pulse.CallAt(i * interval, turnOn).CallAt(i * interval + litDuration, turnOff);
        }
        Run(pulse.Wait(1).SetLoops(Tween::Endless));
    }
};

// Three piñatas swinging on their ropes, differently each time.
class WordPinatasAnimationView : public GameCardView {
    using GameCardView::GameCardView;

    void Begin() override {
        for (const char* rope :
             {"PinataRotateContainer1", "PinataRotateContainer2", "PinataRotateContainer3"}) {
            StartRandomSwing(Part(rope)->Q("PinataGraphic"), {1.875f, 3}, {1.2f, 1.8f});
            StartRandomSwing(Part(rope), {3, 4.5f}, {2.5f, 3.5f});
        }
    }

    void StartRandomSwing(const Ref<Element>& part, Range degrees, Range seconds) {
        const float duration = seconds.RandomValue();
        const float amount = degrees.RandomValue();
        const float start = Range{0, 2 * duration}.RandomValue(); // anywhere on the way there or back
        StartSwing(part, Motion::Rotation, {amount, duration, start});
    }
};

// Two monkeys on lily pads. Their movements are random, but stay the same for as long as the card exists.
class WordBuildingAnimationView : public GameCardView {
    using GameCardView::GameCardView;

    struct PartMotion {
        const char* part;
        Motion motion;
        Range amount, seconds;
    };
    static constexpr Range BodyRotationRangeDeg{2, 3}, BodyDurationRangeSec{2.5f, 3.5f},
        HeadRotationRangeDeg{1, 3}, HeadDurationRangeSec{1.6f, 2.4f}, ArmRotationRangeDeg{5, 10},
        ArmDurationRangeSec{0.9f, 1.4f}, RootRotationRangeDeg{2, 3}, RootDurationRangeSec{3, 6},
        LillypadBobAmountRangePx{1, 3}, LillypadBobDurationRangeSec{2, 3}, StartOffsetRangeSec{0, 4};
    static constexpr PartMotion partMotions[] = {
        {"MonkeyA_Body", Motion::Rotation, BodyRotationRangeDeg, BodyDurationRangeSec},
        {"MonkeyA_Head", Motion::Rotation, HeadRotationRangeDeg, HeadDurationRangeSec},
        {"MonkeyA_Arm_Left", Motion::Rotation, ArmRotationRangeDeg, ArmDurationRangeSec},
        {"MonkeyA_Arm_Right", Motion::Rotation, RootRotationRangeDeg, RootDurationRangeSec},
        {"MonkeyB_Body", Motion::Rotation, BodyRotationRangeDeg, BodyDurationRangeSec},
        {"MonkeyB_Head", Motion::Rotation, HeadRotationRangeDeg, HeadDurationRangeSec},
        {"MonkeyB_Arm_Left", Motion::Rotation, ArmRotationRangeDeg, ArmDurationRangeSec},
        {"MonkeyB_Arm_Right", Motion::Rotation, ArmRotationRangeDeg, ArmDurationRangeSec},
        {"MonkeyB_Leg_Left", Motion::Rotation, RootRotationRangeDeg, RootDurationRangeSec},
        {"LillypadA", Motion::Vertical, LillypadBobAmountRangePx, LillypadBobDurationRangeSec},
        {"LillypadB", Motion::Vertical, LillypadBobAmountRangePx, LillypadBobDurationRangeSec}};

    void SetVisualElements() override {
        for (auto& part : partMotions)
            swings.push_back(
                {part.amount.RandomValue(), part.seconds.RandomValue(), StartOffsetRangeSec.RandomValue()});
    }
    void Begin() override {
        for (size_t i = 0; i < swings.size(); ++i)
            StartSwing(Part(partMotions[i].part), partMotions[i].motion, swings[i]);
    }

    std::vector<Swing> swings;
};

template <class Card> Held<GameCardView> MakeCard(Held<Element> card) { return Make<Card>(std::move(card)); }

struct Kind {
    MinigameType game;
    const char* layout;
    Held<GameCardView> (*make)(Held<Element> card);
};
constexpr Kind kinds[] = {{MinigameType::VavoroVazur, "VavoroVazur", &MakeCard<VavoroVazurAnimationView>},
                          {MinigameType::PartyTime, "PartyTime", &MakeCard<PartyTimeAnimationView>},
                          {MinigameType::DozuzAvivu, "DozuzAvivu", &MakeCard<DozuzAvivuAnimationView>},
                          {MinigameType::WordPinata, "WordPinatas", &MakeCard<WordPinatasAnimationView>},
                          {MinigameType::WordBuilding, "WordBuilding", &MakeCard<WordBuildingAnimationView>}};

} // namespace

Held<GameCardView> GameCardView::Instantiate(MinigameType game, const Ref<Element>& container) {
    for (auto& kind : kinds) {
        if (kind.game != game) continue;
        auto layout =
            Resources::Load<LayoutTemplate>(std::string("Layouts/Components/MapTabs/Games/") + kind.layout);
        return kind.make(layout->AddTo(*container));
    }
    return {};
}
