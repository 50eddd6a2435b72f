// A player who taps everything twice, as people do when an app seems slow, and complains if the second tap
// triggers something that nobody could have seen by then. Sometimes the finger slides a little, or a thumb
// rests on the screen.

#include "app/grownups/GrownupGateSpawner.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/TextField.h"
#include "tools/play/Impulsive.h"

#include <map>

namespace {

class ImpatientPlayer : public Kept, Impulsive {
public:
    using Impulsive::Impulsive;

    std::string Play(int buttons) {
        for (int i = 0; i < buttons; ++i) {
            FillFields();
            if (const auto button = LeastKnown()) TapTwice(button);
            RunFor(1.5);
            if (GrownupGateSpawner::I().Gate() && Pick(2)) Follow("gate");
        }
        return fmt::format("{} different buttons were tapped twice.", taps.size());
    }

private:
    static std::string NameOf(const Ref<Element>& element) {
        std::string name = element->Name() + element->textKey;
        for (auto& label : element->QAll<TextElement>()) name += " " + label->Text();
        return name;
    }

    // Buttons with the same name on different pages are counted separately.
    int& TapsOf(const Ref<Element>& button) {
        const auto title = Finger::Find<TextElement>("", "title");
        return taps[(title ? title->Text() + ": " : "") + NameOf(button)];
    }

    Ref<Button> LeastKnown() {
        std::vector<Ref<Button>> least;
        for (auto& button : Finger::FindAll<Button>("")) {
            if (!button->IsEnabledInTree()) continue;
            const int more = least.empty() ? 0 : TapsOf(button) - TapsOf(least[0]);
            if (more < 0) least.clear();
            if (more <= 0) least.push_back(button);
        }
        return least.empty() ? Ref<Button>() : AnyOf(least);
    }

    void FillFields() {
        for (auto& field : Finger::FindAll<TextField>("")) {
            if (!field->Text().empty() || !field->IsEditable()) continue;
            field->Focus();
            Follow(field->Name().find("mail") == std::string::npos ? "type Mia" : "type mia@family.example");
        }
    }

    void TapTwice(const Ref<Button>& button) {
        static constexpr double pauses[] = {0.1, 0.17, 0.23}; // in seconds: too short to read anything
        const double pause = pauses[Pick(3)];
        const bool slides = Pick(2), hasThumb = !Pick(4);
        ++TapsOf(button);
        Note(fmt::format("'{}' twice, {} s apart{}{}", NameOf(button), pause, slides ? ", sliding" : "",
                         hasThumb ? ", with a thumb on the screen" : ""));

        const Vector2 middle = Finger::MiddleOf(button);
        const Vector2 thumb = hasThumb ? BesideButtons() : Vector2{};
        if (hasThumb) Finger::Point(PointerPhase::Down, thumb, Thumb), RunFor(1);
        const Vector2 place = slides ? BesideIn(button, middle) : middle;
        const Ref<Element> first = ListenerAt(place);
        Tap(middle, place);
        if (hasThumb) Lift(thumb, Thumb);
        RunFor(pause);
        const Ref<Element> second = ListenerAt(place);
        if (!second || second == first) return Tap(place, place);
        const std::string name = NameOf(second);
        bool isHeard = false;
        const HandlerId hears = second->On<PointerUp>(*this, [&](PointerUp&) { isHeard = true; });
        Tap(place, place);
        if (second) second->Off(hears);
        if (isHeard)
            throw PlayError(fmt::format("'{}' responded before anybody could read it; {}", name, Last()));
    }

    // A point next to the center for the finger to slide to, if the button is wide enough.
    static Vector2 BesideIn(const Ref<Button>& button, Vector2 middle) {
        const float way = std::min(Display::Size().x, Display::Size().y) / 40;
        const Vector2 beside = middle + Vector2{way, 0};
        const auto hit = Finger::ElementAt(beside);
        return hit && hit->IsInside(button) ? beside : middle;
    }

    Vector2 BesideButtons() {
        for (;;) {
            const Vector2 place = Finger::At(float(Pick(100)) / 100, float(Pick(100)) / 100);
            Ref<Element> at = Finger::ElementAt(place);
            while (at && !dynamic_cast<Button*>(at.Get())) at = at->Parent();
            if (!at) return place;
        }
    }

    static Ref<Element> ListenerAt(Vector2 place) { return Pointers::TapListener(Finger::ElementAt(place)); }

    static constexpr int Thumb = 1;

    static void Lift(Vector2 place, int finger) {
        Finger::Point(PointerPhase::Up, place, finger);
        Finger::Point(PointerPhase::Gone, place, finger);
    }
    static void Tap(Vector2 from, Vector2 to) {
        Finger::Point(PointerPhase::Down, from);
        if (to != from) Finger::Point(PointerPhase::Move, to);
        Lift(to, 0);
    }

    std::map<std::string, int> taps; // per button
};

std::string TapEverythingTwice(App& app, PlayWords& words) {
    const auto seed = unsigned(words.Number("a seed"));
    return Make<ImpatientPlayer>(app, seed)->Play(int(words.Number("how many buttons")));
}

const PlaySteps steps{
    {"tap-twice",
     "SEED COUNT - taps that many buttons twice in a row, new ones first, and fails if something "
     "responds that has only just appeared",
     &TapEverythingTwice}};

} // namespace
