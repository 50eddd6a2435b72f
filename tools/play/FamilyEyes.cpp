#include "tools/play/FamilyEyes.h"

#include "app/grownups/GrownupGateSpawner.h"
#include "app/map_pages/MapCover.h"
#include "app/map_pages/MapTabsManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Json.h"
#include "engine/canvas/Canvas.h"
#include "engine/device/Device.h"
#include "engine/input/PointerHandler.h"
#include "engine/physics/Collider.h"
#include "engine/sound/SoundSource.h"
#include "engine/store/Files.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"
#include "engine/video/VideoPlayer.h"
#include "tools/play/Finger.h"
#include "tools/play/Shown.h"
#include "tools/play/Steps.h"

#include <fmt/format.h>

namespace {

using namespace FamilyEyes;

std::string NameOf(const Ref<Element>& element) {
    for (auto& label : element->QAll<TextElement>())
        if (!label->Text().empty()) return "\"" + label->Text() + "\"";
    return element->Name().empty() ? "-" : element->Name();
}

Rect AboveKeyboard() {
    Rect screen = Shown::Screen();
    screen.height -= Device::I().KeyboardHeight();
    return screen;
}

// --- Touchable things ---

// On pages: buttons, cards and fields. Lists also receive taps, but only to scroll, so they don't count.
void AddTouchablesOfPages(std::vector<Touchable>& all) {
    for (auto& panel : Panels::InOrder())
        for (auto& element : panel->Root()->QAll<Element>()) {
            const bool takesTaps = Pointers::TapListener(element) == element;
            if (!takesTaps || dynamic_cast<ScrollView*>(element.Get())) continue;
            if (!element->IsDisplayed() || !element->IsEnabledInTree()) continue;
            const Vector2 middle = Finger::CenterOf(element);
            const bool isCovered = Pointers::TapListener(Finger::ElementAt(middle)) != element;
            if (!isCovered) all.push_back({NameOf(element), middle, Shown::Of(element).IsInList()});
        }
}

// In games: parts of canvases, and objects in the world.
void AddTouchablesOfWorld(std::vector<Touchable>& all) {
    if (!Camera::Main()) return;
    for (auto& handler : Scenes::FindAll<PointerHandler>()) {
        const auto object = dynamic_cast<Component&>(*handler).GetObject();
        const auto collider = object->GetBelow<Collider>();
        const bool isOnCanvas = bool(object->GetInParents<Canvas>());
        if (!isOnCanvas && !collider) continue;
        const Vector2 middle =
            isOnCanvas ? Finger::CenterOf(object) : Finger::WorldToScreen(collider->Bounds().Center());
        const auto hit = Finger::ObjectAt(middle);
        const bool isCovered = !hit || !hit->IsSelfOrBelow(*object);
        if (!isCovered) all.push_back({object->name, middle});
    }
}

// --- Statements ---

// Each of these functions checks a statement in the table at the end. If the statement is false, it returns
// what the error says after "but:", otherwise "".

std::string FindCut() {
    if (!Shown::FindCutText()) return "";
    RunFor(1); // a message that's sliding in or out is cut only for a moment
    return Shown::FindCutText().value_or("");
}

Ref<Element> ButtonAt(Vector2 position) {
    auto element = Finger::ElementAt(position);
    while (element && !dynamic_cast<Button*>(element.Get())) element = element->Parent();
    return element;
}

// The element a finger would touch if the button weren't there.
Ref<Element> ElementBelow(const Ref<Element>& button, Vector2 position) {
    auto parts = button->QAll<Element>();
    std::erase_if(parts, [](auto& part) { return !part->TakesHits(); });
    for (auto& part : parts) part->SetTakesHits(false);
    const auto below = Finger::ElementAt(position);
    for (auto& part : parts) part->SetTakesHits(true);
    return below;
}

std::string FindButtonUnderAnother() {
    for (auto& panel : Panels::InOrder())
        for (auto& button : panel->Root()->QAll<Button>()) {
            if (!button->IsDisplayed() || !button->IsEnabledInTree() || Finger::CanReach(button)) continue;
            const Vector2 middle = Finger::CenterOf(button);
            const auto other = ButtonAt(middle);
            if (!other || button->IsInside(other)) continue;
            // If the other button is on a sheet that covers this page, only the sheet is directly below it.
            const auto below = ElementBelow(other, middle);
            if (below && below->IsInside(button)) return NameOf(button) + " is under " + NameOf(other);
        }
    return "";
}

std::string FindTextAboutOtherChild() {
    const auto child = Users().CurrentChild();
    if (!IsOnMap() || !child) return "";
    for (auto& text : Shown::Texts()) {
        // This child's name may contain the other's, such as Milaa and Mila.
        if (text.find(child->childsName) != std::string::npos) continue;
        for (auto& other : Users().Children())
            if (other->childsName != child->childsName && text.find(other->childsName) != std::string::npos)
                return fmt::format("{} plays, but the screen says '{}'", child->childsName, text);
    }
    return "";
}

std::string expectedPlayer; // the child's id
const HandlerId watching = Scenes::SceneLoaded.Add([](const Scene& scene) {
    const bool allowsChoice =
        scene.name == "GrownupZone" || scene.name == "FTUE" || scene.name == "TeacherAdmin";
    if (allowsChoice) expectedPlayer.clear();
});

std::string FindChangeOfPlayer() {
    const auto child = Users().CurrentChild(), expected = Users().GetChildById(expectedPlayer);
    if (!expected || expected == child) return "";
    return expected->childsName + " has played, and now " + (child ? child->childsName : "nobody");
}

std::string FindUnsavedProgress() {
    const auto child = Users().CurrentChild();
    if (!child || !Users().HasServerAccount()) return "";
    const auto stored = FromJson<GrownupModel>(Files::Read(UserManager::FilePath()));
    for (auto& other : stored.children)
        if (other->childsId == child->childsId && other->Place() == child->Place()) return "";
    return "the saved file has " + child->childsName + " elsewhere, or doesn't know her";
}

std::string FindBlockedMapButton() {
    if (!IsHome()) return "";
    const char* const adultsButton = Users().IsTeacher() ? "TeacherAdminButton" : "GrownupPortalButton";
    for (const char* name : {adultsButton, "GrownupGuideButton", "Lessons", "Videos", "Games", "Books"}) {
        // The error reads "... all tabs respond ..., but: Books doesn't".
        if (!CanReach(name)) return std::string(name) + " doesn't";
        const auto button = Shown::Find(name);
        const Rect box = button->Box();
        // CanReach has only checked the button's center.
        for (const Vector2 share : {Vector2{0.2f, 0.5f}, {0.8f, 0.5f}, {0.5f, 0.2f}, {0.5f, 0.8f}}) {
            const auto hit = Finger::ElementAt(box.Position() + box.Size() * share);
            if (hit && Pointers::TapListener(hit) != Pointers::TapListener(button->element))
                return Shown::Of(hit).Describe() + " covers " + name;
        }
    }
    return "";
}

// Only the map's music may be heard at home, and short sound effects of a page that has just closed.
std::string FindWrongSound() {
    if (!IsHome()) return "";
    bool hasMusic = false;
    for (auto& source : Scenes::FindAll<SoundSource>()) {
        const bool isHeard = source->IsPlaying() && source->volume > 0.001f; // 0 after fading out
        if (!isHeard) continue;
        if (source->loop && source->group == SoundGroup::Music)
            hasMusic = true;
        else if (source->loop || source->group == SoundGroup::Voice)
            return source->GetObject()->name + " can still be heard";
    }
    for (auto& film : Scenes::FindAll<VideoPlayer>())
        if (film->IsPlaying()) return "the film of " + film->GetObject()->name + " goes on";
    if (hasMusic == UnsyncedDataPersistence::BackgroundMusicEnabled()) return "";
    return hasMusic ? "its music plays, but it is switched off" : "its music has stayed off";
}

std::string FindCoveredField() {
    const auto focused = Pointers::Focused();
    if (!focused || !dynamic_cast<TextField*>(focused.Get()) || !focused->IsDisplayed()) return "";
    return AboveKeyboard().Contains(Finger::CenterOf(focused)) ? "" : NameOf(focused) + " is under it";
}

struct Statement {
    const char* text;
    std::string (*findFault)();
};
const Statement statements[] = {
    {"No error is logged", &FindError},
    {"On the map the bar and all tabs respond, and nothing covers them", &FindBlockedMapButton},
    {"On the map its music plays, and nothing that was closed does", &FindWrongSound},
    {"No text is cut", &FindCut},
    {"No button is under another", &FindButtonUnderAnother},
    {"The field that is typed into is above the keyboard", &FindCoveredField},
    {"Over the map only the child who plays is named", &FindTextAboutOtherChild},
    {"The child who plays stays the same unless somebody chooses another", &FindChangeOfPlayer},
    {"The saved file and the app agree on the child's place", &FindUnsavedProgress},
};

} // namespace

void FamilyEyes::CheckStatements() {
    for (auto& statement : statements)
        if (const std::string fault = statement.findFault(); !fault.empty())
            throw PlayError(fmt::format("{}, but: {}", statement.text, fault));
}

std::string FamilyEyes::FindError() {
    LoggedErrors::Remove("Grownup gate is already active"); // harmless: two fingers have opened it at once
    try {
        LoggedErrors::ExpectNone();
        return "";
    } catch (const PlayError& error) { return error.what(); }
}

void FamilyEyes::ExpectPlayer(const std::string& childsId) { expectedPlayer = childsId; }

bool FamilyEyes::IsOnMap() {
    return Scenes::Active()->name == "LessonsMap" && !LoadingScreenManager::I()->IsLoading();
}

bool FamilyEyes::IsHome() {
    if (!IsOnMap() || GrownupGateSpawner::I().Gate()) return false;
    const auto tabs = Scenes::Find<MapTabsManager>();
    return tabs && tabs->CurrentTab() == MapTab::Lessons && !MapCover::IsMapCovered() && CanReach("Lessons");
}

bool FamilyEyes::CanReach(const std::string& name) {
    const auto found = Shown::Find(name);
    if (!found || !AboveKeyboard().Contains(found->Box().Center())) return false;
    if (found->element && !found->element->IsEnabledInTree()) return false;
    return Finger::CanReach(*found);
}

std::vector<Touchable> FamilyEyes::FindTouchables() {
    std::vector<Touchable> all;
    AddTouchablesOfPages(all);
    AddTouchablesOfWorld(all);
    std::erase_if(all, [](auto& each) { return !AboveKeyboard().Contains(each.middle); });
    return all;
}
