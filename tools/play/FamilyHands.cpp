#include "tools/play/FamilyHands.h"

#include "app/grownups/GrownupGateSpawner.h"
#include "app/map_pages/MapCover.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/shell/LoadingScreenSpawner.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/input/TextEditor.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/TextField.h"
#include "tools/play/FamilyEyes.h"
#include "tools/play/Finger.h"
#include "tools/play/Happenings.h"
#include "tools/play/Shown.h"
#include "tools/play/Snapshot.h"
#include "tools/play/Steps.h"

#include <fmt/format.h>

using namespace FamilyEyes;

void FamilyHands::Begin(bool asNewFamily) {
    isNew = asNewFamily;
    report.clear();
    address.clear();
    pupil = "Ben";
}

bool FamilyHands::IsNew() const { return isNew && !Users().HasServerAccount(); }

// --- Actions ---

// Returns whether the step worked. Things may appear or vanish at any moment.
bool FamilyHands::Try(const std::string& step) {
    try {
        FollowStep(app, step);
        return true;
    } catch (const PlayError&) { return false; }
}

bool FamilyHands::Tap(const std::string& name) {
    // The thing may take a moment to appear, and longer if a page is still opening.
    const double end = Clock::UnscaledTime() + (IsHome() ? 1 : 4);
    while (!CanReach(name) && Clock::UnscaledTime() < end) MainLoop::RunFrame();
    if (!CanReach(name)) return false;
    const bool hasTapped = Try(fmt::format("tap \"{}\" {}", name, isHasty ? 2 : 1));
    if (!hasTapped) return false;
    report += fmt::format(" {}{},", name, isHasty ? " twice" : "");
    return true;
}

// Taps once, twice, or two things at the same time.
bool FamilyHands::TapAny() {
    const auto touchables = FindTouchables();
    if (touchables.empty()) return false;
    const auto &touched = Choose(touchables), &other = Choose(touchables);
    report += " " + touched.name;
    if (isHasty && Pick(2)) {
        report += " and " + other.name + " at once";
        for (const auto phase : {PointerPhase::Down, PointerPhase::Up, PointerPhase::Gone}) {
            Finger::Point(phase, touched.middle, 0);
            Finger::Point(phase, other.middle, 1);
        }
    } else {
        Finger::Tap(touched.middle);
        if (isHasty) {
            Finger::Tap(touched.middle);
            report += " twice";
        }
    }
    report += ",";
    return true;
}

// Taps the card of a book, a film or a game. The first tap may only download it.
bool FamilyHands::TapCard() {
    auto touchables = FindTouchables();
    std::erase_if(touchables, [](auto& each) { return !each.isInList; });
    if (touchables.empty()) return false;
    const auto& card = Choose(touchables);
    report += " " + card.name + ",";
    for (int taps = 0; taps < 2; ++taps) {
        const bool hasOpened = MapCover::IsMapCovered() || GrownupGateSpawner::I().Gate();
        if (hasOpened) break;
        Finger::Tap(card.middle);
        RunFor(3);
    }
    return true;
}

bool FamilyHands::TapStone() {
    const auto child = Users().CurrentChild();
    if (!child) return false;
    int lesson = child->CurrentLessonIndex() + 1;
    if (Pick(3) == 0) --lesson; // she repeats the previous one
    const std::string stone = fmt::format("Stone {}", lesson);
    if (!Scenes::FindObject(stone)) return false;
    if (!Try("poke \"" + stone + "\"")) return false;
    report += " " + stone + ",";
    return true;
}

// Taps the name of the current child, or of the first other one.
bool FamilyHands::TapChild(bool isCurrent) {
    const auto current = Users().CurrentChild().Shared();
    // Copies the child and the name, since another device may delete or rename the child meanwhile.
    for (auto child : Users().Children())
        if ((child == current) == isCurrent) return Tap(std::string(child->childsName));
    return false;
}

// Buttons that lead back or to a login. ButtonIcon is the arrow at the top of many pages.
static constexpr std::string_view wrongWays[] = {"BackButton", "ButtonIcon", "LoginButton", "\"Log in\""};

// Fills in empty fields, then taps anything that may lead on to the next question.
bool FamilyHands::FillInAndGoOn() {
    for (auto& field : Finger::FindAll<TextField>(""))
        if (field->Text().empty() && field->IsEditable() && Shown::Of(field).IsOnScreen()) {
            Finger::Tap(Finger::CenterOf(field));
            const bool isForAddress = SimulatedDevice::I().keyboardKind == KeyboardKind::Email;
            Try(isForAddress ? "type ole@family.example" : "type Ole");
        }
    auto touchables = FindTouchables();
    std::erase_if(touchables, [](auto& each) { return std::ranges::count(wrongWays, each.name) > 0; });
    if (touchables.empty()) return false;
    const auto& touched = Choose(touchables);
    report += " " + touched.name + ",";
    Finger::Tap(touched.middle);
    return true;
}

bool FamilyHands::Do(const std::string& step, bool hastily) {
    isHasty = hastily;
    // If the step logs the family out, GoHome uses this address to log in again.
    if (Users().HasServerAccount() && !Users().IsTeacher()) address = Users().Grownup().emailAddr;
    if (step == "any") return TapAny();
    if (step == "answer") return Scenes::Active()->name == "FTUE" && FillInAndGoOn();
    if (step == "card") return TapCard();
    if (step == "stone") return TapStone();
    if (step == "child" || step == "sibling") return TapChild(step == "child");
    if (step == "complete") {
        const auto child = Users().CurrentChild();
        return child && Try(fmt::format("complete {}", child->CurrentLessonIndex() + 1));
    }
    if (step == "gate") { // some pages open without one
        const bool isOpen = bool(GrownupGateSpawner::I().Gate());
        return !isOpen || Try("gate");
    }
    return step.starts_with("tap ") ? Tap(step.substr(4)) : Try(step);
}

void FamilyHands::Fidget() {
    if (Pick(8)) return;
    RunFor(0.05 * Pick(20));
    report += " Back,";
    FollowStep(app, "key Escape");
}

// A new family answers all questions.
void FamilyHands::AnswerQuestions() {
    for (int tries = 0; Scenes::Active()->name == "FTUE"; ++tries) {
        if (tries == MaxAnswers) throw PlayError("The questions never end; " + Shown::DescribeTexts());
        FillInAndGoOn();
        RunFor(1.5);
    }
    Settle();
}

// --- Getting home ---

void FamilyHands::WaitUntilStill() {
    constexpr int maxSeconds = 8; // in case a page never stops changing
    Snapshot last = Snapshot::Take();
    for (int seconds = 0; seconds < maxSeconds; ++seconds) {
        RunFor(1);
        Snapshot current = Snapshot::Take();
        if (current == last && !Happening::IsAnyScheduled() &&
            !LoadingScreenSpawner::I().IsLoadingScreenActive())
            return;
        last = std::move(current);
    }
}

// Buttons that lead towards the map, either back or on. TapWayOut taps the first one within reach.
static constexpr const char* waysOut[] = {
    "Exit Assessment", "Skip Assessment", "Exit lesson now", "Skip Task",      "Go to Lesson Map",
    "LeaveButton",     "CloseButton",     "CloseActivity",   "ButtonIcon",     "InfoCloseButton",
    "TipsCloseButton", "ExitButton",      "BackButton",      "Back Button",    "Exit",
    "SkipButton",      "CancelButton",    "Cancel",          "ContinueButton", "OK, got it!",
    "Maybe later",     "Lessons",
};

// Teachers get to the map by choosing a pupil, which takes several calls: for the PIN, the class, the pupil
// and a dialog. Returns false if neither the PIN form nor TeacherAdmin is open.
bool FamilyHands::ChoosePupil() {
    if (CanReach("EnterCodeForm")) {
        Try("poke EnterCodeForm");
        if (TextEditor::IsAnyTyping()) Try("type 246810"); // the PIN
        return true;
    }
    if (Scenes::Active()->name != "TeacherAdmin") return false;
    std::vector<std::string> buttons{"Set active"}; // in the dialog
    // Back leads to the map only if a pupil has been chosen before.
    if (Users().CurrentChild()) buttons.push_back("TeacherAdminBackButton");
    buttons.push_back(pupil);
    buttons.push_back("Otters"); // the pupil's class
    for (const std::string& button : buttons)
        if (CanReach(button)) {
            Try("poke \"" + button + "\"");
            break;
        }
    return true;
}

bool FamilyHands::TapWayOut() {
    if (Users().IsTeacher() && ChoosePupil()) return true;
    for (const char* button : waysOut)
        if (CanReach(button)) {
            Try(std::string("poke \"") + button + "\"");
            return true;
        }
    return false;
}

// Whether gifts wait on the map, and no page covers them.
static bool IsGiftInReach() {
    return IsOnMap() && Scenes::FindObject("Gift 1") && !Finger::ElementAt(Finger::At(0.5f, 0.5f));
}

void FamilyHands::GoHome() {
    for (int tries = 0; !IsHome(); ++tries) {
        if (tries == MaxTries) throw PlayError("No way leads to the map; " + Shown::DescribeTexts());
        if (LoadingScreenManager::I()->IsLoading()) Settle();
        if (IsNew()) {
            AnswerQuestions();
        } else if (!Users().HasServerAccount()) {
            report += " She logs in again.";
            FollowStep(app, "login " + address);
            Settle();
        } else if (IsGiftInReach()) {
            OpenGift();
        } else if (Scenes::Active()->name != "TeacherAdmin" && Pick(2) == 1) {
            // Goes back. In TeacherAdmin, this would close the dialog that leads to the map.
            FollowStep(app, "key Escape");
        } else if (!TapWayOut()) {
            Do("any");
        }
        RunFor(1.5);
    }
}

void FamilyHands::StayHome() {
    for (int tries = 0; tries < MaxTries; ++tries) {
        GoHome();
        WaitUntilStill();
        if (IsHome()) return;
    }
    throw PlayError("something opens over the map again and again");
}

void FamilyHands::OpenGift() {
    for (const char* gift : {"Gift 1", "Gift 2", "Gift 3"})
        if (Try(std::string("poke \"") + gift + "\"")) return;
}
