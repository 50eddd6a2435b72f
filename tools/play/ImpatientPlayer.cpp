// A player who taps everything twice, as people do when an app seems slow, and complains if the second tap
// triggers something that nobody could have seen by then. Sometimes the finger slides a little, or a thumb
// rests on the screen.

#include "app/grownups/GrownupGateSpawner.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/TextField.h"
#include "tools/play/Impulsive.h"

#include <algorithm>
#include <limits>
#include <map>

namespace {

class ImpatientPlayer : public Kept, Impulsive {
public:
    using Impulsive::Impulsive;

    std::string Play(int buttons) {
        for (int i = 0; i < buttons; ++i) {
            FillFields();
            if (const auto button = LeastTapped()) TapTwice(button);
            RunFor(1.5);
            if (GrownupGateSpawner::I().Gate() && Pick(2)) Follow("gate");
        }
        const auto tapped = std::ranges::count_if(taps, [](auto& button) { return button.second > 0; });
        return fmt::format("{} different buttons were tapped twice.", tapped);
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

    // One of those that have been tapped least often.
    Ref<Button> LeastTapped() {
        std::vector<Ref<Button>> candidates;
        int fewestTaps = std::numeric_limits<int>::max();
        for (auto& button : Finger::FindAll<Button>("")) {
            if (!button->IsEnabledInTree()) continue;
            const int tapCount = TapsOf(button);
            if (tapCount > fewestTaps) continue;
            if (tapCount < fewestTaps) candidates.clear();
            fewestTaps = tapCount;
            candidates.push_back(button);
        }
        return candidates.empty() ? Ref<Button>() : Choose(candidates);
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
        const bool slides = Pick(2) == 1;
        const bool hasThumb = Pick(4) == 0;
        ++TapsOf(button);
        Note(fmt::format("'{}' twice, {} s apart{}{}", NameOf(button), pause, slides ? ", sliding" : "",
                         hasThumb ? ", with a thumb on the screen" : ""));

        const Vector2 begin = Finger::CenterOf(button);
        Vector2 thumb;
        if (hasThumb) {
            thumb = FindPlaceForThumb();
            Finger::Point(PointerPhase::Down, thumb, Thumb);
            RunFor(1);
        }
        const Vector2 end = slides ? SlideEnd(button, begin) : begin;
        const Ref<Element> firstListener = ListenerAt(end); // what the impatient player means to tap
        Tap(begin, end);
        if (hasThumb) Lift(thumb, Thumb);
        RunFor(pause);
        TapAgain(end, firstListener);
    }

    // Taps a second time, and fails if that triggers something that has only appeared since the first tap.
    void TapAgain(Vector2 position, const Ref<Element>& firstListener) {
        const Ref<Element> secondListener = ListenerAt(position);
        const bool isNew = secondListener && secondListener != firstListener;
        if (!isNew) return Tap(position, position);
        const std::string name = NameOf(secondListener);
        bool hasResponded = false;
        const HandlerId listening =
            secondListener->On<PointerUp>(*this, [&](PointerUp&) { hasResponded = true; });
        Tap(position, position);
        if (secondListener) secondListener->Off(listening); // the tap may have closed its page
        if (hasResponded)
            throw PlayError(fmt::format("'{}' responded before anybody could read it; {}", name, Last()));
    }

    // Where a finger that slides a little lifts: next to the center, if the button is wide enough.
    static Vector2 SlideEnd(const Ref<Button>& button, Vector2 center) {
        const float distance = std::min(Display::Size().x, Display::Size().y) / 40;
        const Vector2 end = center + Vector2{distance, 0};
        const auto hit = Finger::ElementAt(end);
        return hit && hit->IsInside(button) ? end : center;
    }

    // A random place outside all buttons.
    Vector2 FindPlaceForThumb() {
        while (true) {
            const Vector2 position = Finger::At(float(Pick(100)) / 100, float(Pick(100)) / 100);
            Ref<Element> element = Finger::ElementAt(position);
            while (element && !dynamic_cast<Button*>(element.Get())) element = element->Parent();
            if (!element) return position;
        }
    }

    static Ref<Element> ListenerAt(Vector2 position) {
        return Pointers::TapListener(Finger::ElementAt(position));
    }

    static constexpr int Thumb = 1;

    static void Lift(Vector2 position, int finger) {
        Finger::Point(PointerPhase::Up, position, finger);
        Finger::Point(PointerPhase::Gone, position, finger);
    }
    static void Tap(Vector2 from, Vector2 to) {
        Finger::Point(PointerPhase::Down, from);
        if (to != from) Finger::Point(PointerPhase::Move, to);
        Lift(to, 0);
    }

    std::map<std::string, int> taps; // per button, including those only seen so far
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
