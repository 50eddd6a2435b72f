// The part of GrownupZoneManager that handles the children.
#include "app/base/ChildDataHelpers.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/grownups/AboutChild.h"
#include "app/grownups/GrownupZoneDialogHelper.h"
#include "app/grownups/GrownupZoneManager.h"
#include "app/user/AccountChanges.h"
#include "app/user/UserManager.h"
#include "engine/device/Device.h"
#include "engine/draw/Markup.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutTemplate.h"

static bool IsCurrentChild(const ChildModel& child) {
    return child.childsId == Users().Grownup().currentChildId;
}

void GrownupZoneManager::FillHome() {
    const GrownupModel& grownup = Users().Grownup();
    ChildList children = grownup.children;
    const auto current =
        std::ranges::find_if(children, [](const auto& child) { return IsCurrentChild(*child); });
    if (current != children.end()) std::iter_swap(children.begin(), current); // its card comes first

    whatsNextOnCards.clear();
    root->Q("ChildCardsContainer")->Clear();
    for (auto& child : children) AddChildCard(*child);

    root->Q("ChildDetailDeleteBtn")->SetDisplayed(children.size() > 1);
    root->Q("AddChildButton")->SetDisplayed(children.size() < AccountChanges::ChildLimit);
    root->Q("EmailCalloutCard")->SetDisplayed(!Users().IsTeacher() && grownup.emailAddr.empty());
    root->Q<Label>("AppVersionLabel")->SetText("v" + Device::AppVersion());
}

void GrownupZoneManager::AddChildCard(const ChildModel& child) {
    const bool isCurrent = IsCurrentChild(child);
    const Held<Element> card =
        Resources::Load<LayoutTemplate>("Layouts/GrownupZone/ChildCard")->Instantiate();
    card->Q("Avatar")->Style().backgroundImage = child.GetAvatar();
    card->Q<Label>("Name")->SetText(Literal(child.childsName));
    card->Q<Label>("Lesson")->SetText(AboutChild::Lesson(child));
    card->Q("Badge")->SetDisplayed(isCurrent && Users().Children().size() > 1);
    card->Q("Next")->SetDisplayed(isCurrent);
    card->Q<Button>("Header")->Clicked.Add(*this, [this, id = child.childsId] { OpenChildProfile(id); });
    whatsNextOnCards.push_back(Make<WhatsNextView>(card->Q("Next")));
    whatsNextOnCards.back()->SetData(child);
    root->Q("ChildCardsContainer")->Add(card);
}

// --- One child ---

void GrownupZoneManager::WithChild(std::string childId, ChildAction action, Destination destination) {
    const auto runAction = [=, this] {
        const auto child = Users().GetChildById(childId);
        if (child)
            (this->*action)(*child);
        else
            ShowPage(Page::Home).Forget(); // the child is no longer in the family
    };
    RequireGrownupGate(runAction, destination);
}

void GrownupZoneManager::OpenChildProfile(const std::string& childId) {
    if (isTransitioning) return;
    const auto child = Users().GetChildById(childId);
    if (!child) return ShowPage(Page::Home).Forget();
    currentChildId = childId;
    FillChildProfile(*child);
    ShowPage(Page::ChildProfile).Forget();
}

void GrownupZoneManager::FillChildProfile(const ChildModel& child) {
    const bool isActive = IsCurrentChild(child);
    root->Q("ChildDetailAvatar")->Style().backgroundImage = child.GetAvatar();
    root->Q("ChildDetailActivePill")->SetDisplayed(isActive);
    root->Q("ChildDetailLessonMapBtn")->SetDisplayed(isActive);
    root->Q("ChildDetailSetActiveBtn")->SetDisplayed(!isActive);
    root->Q<Label>("ChildDetailCurrentLessonValue")->SetText(AboutChild::Lesson(child));
    root->Q<Label>("ChildDetailJoinCodeLabel")
        ->SetText(child.teacherId > 0 ? "Class Details" : "Enter Class Join Code");
    if (child.teacherId > 0) root->Q<Label>("ClassDetailTeacherName")->SetText(Literal(child.teacherName));
    AboutChild::Fill(root, child);
    whatsNext->SetData(child);
}

void GrownupZoneManager::OpenEditProfile(const ChildModel& child) {
    editProfile->SetData(child);
    ShowPage(Page::EditProfile).Forget();
}

void GrownupZoneManager::OpenClass(const ChildModel& child) {
    joinCodeEntry->SetData(child.childsId);
    ShowPage(child.teacherId > 0 ? Page::ClassDetails : Page::JoinCodeEntry).Forget();
}

void GrownupZoneManager::SetActive(const ChildModel& child) {
    const std::string name = Literal(child.childsName);
    Users().EquipChild(child.childsId);
    Ask({.Title = name + " is now Active!",
         .MessageText = "Now, go to the lesson map or continue to manage " + name + "’s profile.",
         .FirstButtonText = "Go to Lesson Map",
         .FirstButtonPressedHandler = [this] { Leave(SceneIndex::LessonsMap); },
         .SecondButtonText = "Back",
         .SecondButtonPressedHandler = [this] { ShowPage(Page::Home).Forget(); },
         .ShouldCloseAfterResponse = true,
         .NonDismissable = true});
}

void GrownupZoneManager::TakePlacementAssessment(const ChildModel& child) {
    if (Child() != Users().GetChildById(child.childsId)) Users().EquipChild(child.childsId);
    AnalyticsManager::I().PlacementAssessmentOpen();
    Leave(SceneIndex::PlacementAssessment);
}

void GrownupZoneManager::AskToDelete(const ChildModel& child) {
    if (Device::I().Network() == NetworkKind::None) return GrownupZoneDialogHelper::ShowNoNetworkDialog();
    Ask({.Character = DialogCharacter::None,
         .Title = "Delete " + Literal(child.childsName) + "’s profile forever?",
         .FirstButtonText = "Delete",
         .FirstButtonType = DialogButtonType::OutlineError,
         .FirstButtonPressedHandler =
             [this, id = child.childsId] { dialog->CloseAfterSuccess(DeleteChild(id)).Forget(); },
         .SecondButtonText = "Cancel",
         .SecondButtonPressedHandler = [this] { dialog->Close().Forget(); }});
}

// Returns whether the question can close. It stays open if the child couldn't be deleted, for another try.
Task<bool> GrownupZoneManager::DeleteChild(std::string childId) {
    if (isDeletingProfile) co_return false;
    isDeletingProfile = true;
    const GrownupZoneAnswer answer = co_await GrownupZoneRequests::DeleteChild(childId);
    if (!IsAlive()) co_return true; // the question's page is gone, too
    isDeletingProfile = false;
    ShowAnswer(answer, childId);
    co_return answer.isDone;
}
