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
    fit(); // the container may already have been laid out for another card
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

void GameCardView::Move(const Ref<Element>& part, Way way, const Swing& swing, Ease ease) {
    auto set = [part, way](float value) {
        if (way == Way::Turn) return part->SetRotation(value);
        Vector3 offset = part->Offset();
        (way == Way::X ? offset.x : offset.y) = value;
        part->SetOffset(offset);
    };
    Run(Tweens::Between(-swing.amount, swing.amount, set, swing.seconds)
            .SetEase(ease)
            .SetLoops(Tween::Endless, Tween::Loop::BackAndForth)
            .StartAt(swing.start));
}

void GameCardView::NowAndThen(Range pause, double lasts, const std::function<void(bool)>& change) {
    change(false);
    Run(Sequence()
            .Wait(pause.Draw())
            .Call([change] { change(true); })
            .Wait(lasts)
            .Call([this, pause, lasts, change] { NowAndThen(pause, lasts, change); }));
}

// --- The five cards ---

namespace {

// A hungry cloud.
class VavoroVazurAnimationView : public GameCardView {
    using GameCardView::GameCardView;

    void Begin() override {
        Move(Part("VavoroVazur"), Way::X, {3, 7});
        Move(Part("VavoroVazur"), Way::Y, {2, 5, 1.5});
        Move(Part("FaceContainer"), Way::Y, {4, 4});
        auto circle = [mouth = Part("MouthContainer")](float angle) {
            constexpr float radius = 1.5f;
            mouth->SetOffset({radius * std::sin(angle), radius - radius * std::cos(angle), 0});
        };
        Run(Sequence()
                .Then(Tweens::Between(0.f, 2 * std::numbers::pi_v<float>, circle, 2).SetEase(InOutSine))
                .Wait(3)
                .SetLoops(Tween::Endless));
        NowAndThen({2, 5}, 0.15, [this](bool shut) {
            for (const char* eye : {"LeftEye", "RightEye"}) {
                Part(eye)->SetDisplayed(!shut);
                Part(std::string(eye) + "Blink")->SetDisplayed(shut);
            }
        });
    }
};

// Balloons with a friend below them, and another friend in a gift.
class PartyTimeAnimationView : public GameCardView {
    using GameCardView::GameCardView;

    void Begin() override {
        Move(Part("BalloonLeft"), Way::Y, {3, 1.8}, InOutQuad);
        Move(Part("BalloonRight"), Way::Y, {4, 2.2, 0.7}, InOutQuad);
        Move(Part("BalloonBottom"), Way::Y, {2.5f, 2, 1.3}, InOutQuad);
        Move(Part("FloatingCharacter"), Way::Y, {3.5f, 2.4, 0.4}, InOutQuad);
        NowAndThen({2, 4}, 0.75, [face = Part("FloatingCharacter")->Q("Face")](bool squints) {
            SetFaceClass(face, squints ? Squint : Default);
        });
        HideAndSeek(Part("HidingCharacter"));
    }

    // Blinks, laughs, hides for a while and pops up again.
    void HideAndSeek(const Ref<Element>& character) {
        auto face = character->Q("Face");
        auto look = [face](const char* name) { return [face, name] { SetFaceClass(face, name); }; };
        auto lift = [](const Ref<Element>& element, float to, double seconds, Ease ease) {
            auto set = [element](float value) { element->SetOffset({0, value, 0}); };
            return Tweens::To([element] { return element->Offset().y; }, set, to, seconds).SetEase(ease);
        };
        face->SetOffset({});
        character->SetOffset({});
        Sequence cycle;
        cycle.Call(look(Squint)).Wait(0.15).Call(look(Default)).Wait(0.3).Call(look(Smile));
        for (int laugh = 0; laugh < 3; ++laugh)
            cycle.Then(lift(face, -3, 0.1, OutQuad)).Then(lift(face, 0, 0.1, InQuad));
        cycle.Call(look(Default)).Wait(2).Call(look(Squint)).Then(lift(character, 30, 0.5, OutBack));
        cycle.Wait(3).Call(look(Default)).Then(lift(character, 0, 0.4, OutBack)).Wait(0.5);
        Run(cycle.SetLoops(Tween::Endless));
    }

    static constexpr const char *Default = "face--default", *Squint = "face--default-squint",
                                *Smile = "face--smile-squint";
    static void SetFaceClass(const Ref<Element>& face, const char* name) {
        for (const char* each : {Default, Squint, Smile}) face->SetClass(each, each == name);
    }
};

// A spaceship flies along a letter made of stars.
class DozuzAvivuAnimationView : public GameCardView {
    using GameCardView::GameCardView;

    void Begin() override {
        constexpr double interval = 0.2, lit = 0.5;
        constexpr float angle = 55.7f * std::numbers::pi_v<float> / 180, distance = 8;
        auto fly = [ship = Part("SpaceShip")](float share) {
            ship->SetOffset({-std::sin(angle) * distance * share, -std::cos(angle) * distance * share, 0});
        };
        Sequence pulse;
        pulse.Then(Tweens::Between(0.f, 1.f, fly, 0.4).SetLoops(2, Tween::Loop::BackAndForth));
        for (int i = 0; auto circle = Part("Circle" + std::to_string(i + 1)); ++i) {
            auto light = [circle](bool on) {
                return [circle, on] { circle->SetClass("space-trace-circle--active", on); };
            };
            light(false)();
            pulse.CallAt(i * interval, light(true)).CallAt(i * interval + lit, light(false));
        }
        Run(pulse.Wait(1).SetLoops(Tween::Endless));
    }
};

// Three piñatas swinging on their ropes, differently each time.
class WordPinatasAnimationView : public GameCardView {
    using GameCardView::GameCardView;

    void Begin() override {
        auto turn = [this](const Ref<Element>& part, Range degrees, Range seconds) {
            const double length = seconds.Draw();
            Move(part, Way::Turn, {degrees.Draw(), length, Range{0, 2 * float(length)}.Draw()});
        };
        for (const char* rope :
             {"PinataRotateContainer1", "PinataRotateContainer2", "PinataRotateContainer3"}) {
            turn(Part(rope)->Q("PinataGraphic"), {1.875f, 3}, {1.2f, 1.8f});
            turn(Part(rope), {3, 4.5f}, {2.5f, 3.5f});
        }
    }
};

// Two monkeys on lily pads. Their movements are random, but stay the same for as long as the card exists.
class WordBuildingAnimationView : public GameCardView {
    using GameCardView::GameCardView;

    struct Habit {
        const char* part;
        Way way;
        Range amount, seconds;
    };
    static constexpr Range BodyRotationRangeDeg{2, 3}, BodyDurationRangeSec{2.5f, 3.5f},
        HeadRotationRangeDeg{1, 3}, HeadDurationRangeSec{1.6f, 2.4f}, ArmRotationRangeDeg{5, 10},
        ArmDurationRangeSec{0.9f, 1.4f}, RootRotationRangeDeg{2, 3}, RootDurationRangeSec{3, 6},
        LillypadBobAmountRangePx{1, 3}, LillypadBobDurationRangeSec{2, 3}, StartOffsetRangeSec{0, 4};
    static constexpr Habit habits[] = {
        {"MonkeyA_Body", Way::Turn, BodyRotationRangeDeg, BodyDurationRangeSec},
        {"MonkeyA_Head", Way::Turn, HeadRotationRangeDeg, HeadDurationRangeSec},
        {"MonkeyA_Arm_Left", Way::Turn, ArmRotationRangeDeg, ArmDurationRangeSec},
        {"MonkeyA_Arm_Right", Way::Turn, RootRotationRangeDeg, RootDurationRangeSec},
        {"MonkeyB_Body", Way::Turn, BodyRotationRangeDeg, BodyDurationRangeSec},
        {"MonkeyB_Head", Way::Turn, HeadRotationRangeDeg, HeadDurationRangeSec},
        {"MonkeyB_Arm_Left", Way::Turn, ArmRotationRangeDeg, ArmDurationRangeSec},
        {"MonkeyB_Arm_Right", Way::Turn, ArmRotationRangeDeg, ArmDurationRangeSec},
        {"MonkeyB_Leg_Left", Way::Turn, RootRotationRangeDeg, RootDurationRangeSec},
        {"LillypadA", Way::Y, LillypadBobAmountRangePx, LillypadBobDurationRangeSec},
        {"LillypadB", Way::Y, LillypadBobAmountRangePx, LillypadBobDurationRangeSec}};

    void SetVisualElements() override {
        for (auto& habit : habits)
            swings.push_back({habit.amount.Draw(), habit.seconds.Draw(), StartOffsetRangeSec.Draw()});
    }
    void Begin() override {
        for (size_t i = 0; i < swings.size(); ++i) Move(Part(habits[i].part), habits[i].way, swings[i]);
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
