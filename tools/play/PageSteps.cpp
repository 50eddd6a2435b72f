// Steps about what is on the screen: fingers, typing, and the elements of pages.

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasText.h"
#include "engine/canvas/CanvasTextField.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/WorldHits.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panels.h"
#include "engine/ui/TapPlaces.h"
#include "engine/ui/TextElement.h"
#include "engine/ui/TextField.h"
#include "tools/play/Finger.h"
#include "tools/play/Hands.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

// Positions are pixels from the top left, as pictures of the screen show them; the app's are from the bottom.
static Vector2 Flipped(Vector2 position) { return {position.x, Display::Size().y - position.y}; }

// An element of a page, or an object on a canvas.
struct Shown {
    std::string name;
    std::vector<std::string> classes;
    int depth = 0;
    Rect box;
    std::string text;
    std::string key; // the name for code, by which tabs are told apart
    Ref<Element> element;
    Ref<Object> object;

    std::string Describe() const {
        std::string line = name;
        if (!key.empty()) line += " (" + key + ")";
        for (const std::string& kind : classes) line += " ." + kind;
        if (!text.empty()) line += " \"" + text + "\"";
        return line.empty() ? "-" : line;
    }
    bool IsOnScreen() const { return box.Overlaps({0, 0, Display::Size().x, Display::Size().y}); }
};

static Shown Describe(const Ref<Element>& element, int depth = 0) {
    Ref<Panel> panel = element->GetPanel();
    Rect inPanel = element->PanelBox();
    Vector2 corner = Flipped(panel->ToScreen(inPanel.Position()));
    Vector2 size = inPanel.Size() * panel->PixelsPerPoint();
    Shown shown{.name = element->Name(),
                .classes = element->Classes(),
                .depth = depth,
                .box = {corner.x, corner.y, size.x, size.y},
                .key = element->textKey,
                .element = element};
    if (auto* label = dynamic_cast<TextElement*>(element.Get()))
        shown.text = Replace(label->Text(), "\u00A0", " "); // steps don't know which words stay together
    if (auto* field = dynamic_cast<TextField*>(element.Get())) shown.text = field->Text();
    return shown;
}

static Shown Describe(const Ref<Object>& object, int depth = 0) {
    Ref<Camera> camera = object->GetInParents<Canvas>()->SeenBy();
    Rect inWorld = object->ToWorld().Bounds(CanvasRect::BoundsOf(*object));
    Vector2 corner = Flipped(camera->WorldToScreen({inWorld.x, inWorld.Bottom()}));
    Vector2 opposite = Flipped(camera->WorldToScreen({inWorld.Right(), inWorld.y}));
    Shown shown{.name = object->name,
                .depth = depth,
                .box = {corner.x, corner.y, opposite.x - corner.x, opposite.y - corner.y},
                .object = object};
    for (auto& component : object->GetAll<Component>()) shown.classes.push_back(component->KindName());
    if (auto text = object->Get<CanvasText>()) shown.text = text->text;
    if (auto field = object->Get<CanvasTextField>()) shown.text = field->Text();
    return shown;
}

static void AddShown(const Ref<Element>& element, int depth, std::vector<Shown>& all) {
    if (!element->IsDisplayed() || element->Resolved().opacity < 0.01f) return;
    Shown shown = Describe(element, depth);
    if (shown.IsOnScreen()) all.push_back(shown);
    for (auto& child : element->Children()) AddShown(child, depth + 1, all);
}

static void AddShown(const Ref<Object>& object, int depth, std::vector<Shown>& all) {
    auto canvas = object->Get<Canvas>();
    auto group = object->Get<CanvasGroup>();
    if (!object->IsActiveSelf() || (canvas && !canvas->IsEnabled()) || (group && group->alpha < 0.01f))
        return;
    Shown shown = Describe(object, depth);
    if (shown.IsOnScreen()) all.push_back(shown);
    for (auto& child : object->Children()) AddShown(child, depth + 1, all);
}

// The topmost comes last.
static std::vector<Shown> AllShown(bool inTextures) {
    std::vector<Shown> all;
    if (!inTextures)
        for (auto& canvas : Scenes::FindAll<Canvas>())
            if (canvas->Root() == canvas && canvas->SeenBy()) AddShown(canvas->GetObject(), 0, all);
    for (auto& panel : Panels::InOrder())
        if (inTextures == (panel->Settings() && panel->Settings()->target)) AddShown(panel->Root(), 0, all);
    return all;
}
static std::vector<Shown> AllShown() { return AllShown(false); }

// With the texts on the pages of books, which are drawn into textures.
static std::vector<std::string> AllTexts() {
    std::vector<std::string> texts;
    for (bool inTextures : {false, true})
        for (const Shown& shown : AllShown(inTextures))
            if (!shown.text.empty()) texts.push_back(shown.text);
    return texts;
}

static std::string PrintPage(App&, PlayWords&) {
    std::string text;
    for (const Shown& shown : AllShown())
        text += fmt::format("{:{}}{}  [{:.0f} {:.0f} {:.0f} {:.0f}]\n", "", shown.depth * 2, shown.Describe(),
                            shown.box.x, shown.box.y, shown.box.width, shown.box.height);
    return text.empty() ? "There are no pages on the screen." : text.substr(0, text.size() - 1);
}

static std::string TextsOnScreen() {
    std::string texts;
    for (const std::string& text : AllTexts()) texts += (texts.empty() ? "'" : ", '") + text + "'";
    return texts.empty() ? "there are no texts on the screen" : "the screen says " + texts;
}

// The topmost element of that name or key, or that says just this.
static std::optional<Shown> Find(const std::string& word) {
    auto all = AllShown();
    for (size_t i = all.size(); i-- > 0;)
        if (all[i].name == word || all[i].key == word || Trim(all[i].text) == word) return all[i];
    return std::nullopt;
}

// Which finger does what follows, and where each was last.
static int finger = 0;
static std::map<int, Vector2> fingers;

static void Do(PointerPhase phase, Vector2 position) {
    fingers[finger] = position;
    Finger::Point(phase, Flipped(position), finger);
}

// The middle of a thing in the world, as it is touched or else as it looks.
static std::optional<Vector2> PlaceInWorld(const std::string& name) {
    Ref<Object> object = Scenes::FindObject(name);
    Ref<Camera> camera = Camera::Main();
    if (!object || !camera) return std::nullopt;
    auto collider = object->GetBelow<Collider>();
    Rect bounds = collider ? collider->Bounds() : Renderer::BoundsBelow(*object);
    if (bounds.width <= 0) return std::nullopt;
    Vector2 point = camera->WorldToScreen(bounds.Center());
    if (!Rect{0, 0, Display::Size().x, Display::Size().y}.Contains(point))
        throw PlayError("'" + name + "' lies outside the screen");
    if (auto hit = Panels::ElementAt(point))
        throw PlayError("'" + name + "' lies under " + Describe(hit).Describe());
    return Flipped(point);
}

// The middle of an element or a thing in the world that can be reached there.
static Vector2 PlaceOfThing(const std::string& word) {
    auto found = Find(word);
    if (!found)
        if (auto point = PlaceInWorld(word)) return *point;
    if (!found) throw PlayError("there is no '" + word + "'; " + TextsOnScreen());
    Vector2 point = found->box.Center();
    auto element = Panels::ElementAt(Flipped(point));
    auto object = element ? nullptr : WorldHits::Topmost(Flipped(point));
    if (!element && !object) throw PlayError("'" + word + "' takes no fingers, or lies outside the screen");
    bool isHit =
        element ? found->element && (element->IsInside(found->element) || found->element->IsInside(element))
                : found->object && (object->IsBelow(*found->object) || found->object->IsBelow(*object));
    if (!isHit)
        throw PlayError("'" + word + "' lies under " +
                        (element ? Describe(element).Describe() : object->name));
    return point;
}

// In a window a person waits until what she wants is there and rests, though not for ever.
static void WaitInWindow(const std::string& word) {
    std::optional<Vector2> last;
    for (double end = Clock::UnscaledTime() + 30; Clock::UnscaledTime() < end; RunFor(0.1)) {
        try {
            const Vector2 place = PlaceOfThing(word);
            if (last && (place - *last).Length() < 1) return;
            last = place;
        } catch (const PlayError&) { last.reset(); }
    }
}

// X Y, or the place of a thing, which people see before they tap it: by then it answers.
static Vector2 Place(PlayWords& words) {
    const std::string word = words.Word("a name, a text or a point");
    double x;
    if (!words.IsEmpty() && ParseNumber(word, x)) return {float(x), float(words.Number("a second number"))};
    if (!Clock::IsStepped()) WaitInWindow(word);
    Vector2 place;
    const auto answers = [&] {
        place = PlaceOfThing(word);
        return !TapPlaces::IsTooEarly(Flipped(place));
    };
    WaitUntil(answers, "'" + word + "' doesn't answer yet");
    return place;
}

static std::string Tap(App&, PlayWords& words) {
    Vector2 point = Place(words);
    for (int left = words.IsEmpty() ? 1 : int(words.Number("how often")); left > 0; --left) {
        Do(PointerPhase::Down, point);
        Do(PointerPhase::Up, point);
    }
    Do(PointerPhase::Gone, point);
    return "";
}

static std::string Press(App&, PlayWords& words) {
    Do(PointerPhase::Down, Place(words));
    return "";
}

static std::string Move(App&, PlayWords& words) {
    Vector2 from = fingers[finger], to = Place(words);
    double seconds = words.IsEmpty() ? 0.3 : words.Number("seconds");
    const int moves = std::max(1, int(seconds * 60));
    for (int move = 1; move <= moves; ++move)
        Do(PointerPhase::Move, from + (to - from) * (float(move) / float(moves)));
    return "";
}

static std::string Lift(App&, PlayWords&) {
    Vector2 point = fingers[finger];
    Do(PointerPhase::Up, point);
    Do(PointerPhase::Gone, point);
    return "";
}

static std::string UseFinger(App&, PlayWords& words) {
    finger = int(words.Number("a finger's number"));
    return "";
}

static std::string Drag(App& app, PlayWords& words) {
    Press(app, words);
    Move(app, words);
    return Lift(app, words);
}

static std::string TurnWheel(App&, PlayWords& words) {
    const Vector2 place = Place(words);
    const float down = float(words.Number("a number of notches"));
    const float right = words.IsEmpty() ? 0 : float(words.Number("notches to the right"));
    Hands::TurnWheel(Flipped(place), {right, down});
    RunFor(1.0 / 60);
    return "";
}

static std::string Type(App&, PlayWords& words) {
    Hands::Type(words.Word("a text"));
    RunFor(0.05);
    return "";
}

static std::string PressKey(App&, PlayWords& words) {
    const std::string name = words.Word("a key");
    for (int left = words.IsEmpty() ? 1 : int(words.Number("how often")); left > 0; --left)
        Hands::Press({.name = name});
    RunFor(0.05);
    return "";
}

static std::optional<std::string> ElementDiffers(App&, PlayWords& words) {
    std::string name = words.Word("a name");
    for (const Shown& shown : AllShown())
        if (shown.name == name || std::ranges::count(shown.classes, name)) return std::nullopt;
    return "no element on the screen has the name or the class '" + name + "'";
}

static std::optional<std::string> TextDiffers(App&, PlayWords& words) {
    std::string text = words.Word("a text");
    for (const std::string& shown : AllTexts())
        if (shown.find(text) != std::string::npos) return std::nullopt;
    return TextsOnScreen();
}

static const PlaySteps steps{
    {"page", "- prints the parts of pages and canvases on the screen, with names, classes, texts and boxes",
     &PrintPage},
    {"tap",
     "PLACE [TIMES] - taps a name or key or a text as soon as it answers, or X Y in pixels from the top left",
     &Tap},
    {"drag", "PLACE PLACE [SECONDS] - draws a finger from one to the other", &Drag},
    {"press", "PLACE - puts a finger down", &Press},
    {"move", "PLACE [SECONDS] - moves the finger there", &Move},
    {"lift", "- takes the finger up", &Lift},
    {"finger", "NUMBER - has another finger do what follows; the first is 0", &UseFinger},
    {"wheel", "PLACE DOWN [RIGHT] - turns the mouse's wheel there by so many notches; a minus turns it back",
     &TurnWheel},
    {"type", "TEXT - types into what has the focus", &Type},
    {"key", "NAME [TIMES] - presses a key, such as Return or Backspace", &PressKey},
};
static const PlayFacts facts{
    {"element", "NAME - an element on the screen with that name or class", &ElementDiffers},
    {"text", "TEXT - an element on the screen that says it", &TextDiffers},
};
