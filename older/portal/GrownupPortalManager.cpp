#include "older/portal/GrownupPortalManager.h"

#include "app/base/Website.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/grownups/AboutChild.h"
#include "app/grownups/LogoutDialog.h"
#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/qvui/events/PlacementAssessmentEvents.h"
#include "app/shell/AppManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/AccountChanges.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/draw/Markup.h"
#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "older/portal/OutlineControls.h"
#include "older/portal/ProfileDeletion.h"
#include "older/portal/RefusalDialog.h"

COMPONENT(GrownupPortalManager)

using enum GrownupPortalPage;

// --- Setup ---

void GrownupPortalManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    root = mainDocument->Root();
    MakePages();
    RegisterButtons();
    RegisterEvents();
}

void GrownupPortalManager::MakePages() {
    pages[Landing] = Make<PageView>(root->Q("GrownupPortal"), true);
    pages[ChildProfile] = Make<PageView>(root->Q("ChildProfile"), true);
    pages[EmailForm] = emailForm = Make<EmailFormView>(root->Q("EmailForm"), true);
    pages[ChildNameForm] = childNameForm = Make<TextFormView>(root->Q("NameForm"), true);
    pages[AvatarSelection] = Make<PageView>(root->Q("AvatarSelect"), true);
    pages[JoinCodeEntry] = joinClass = Make<JoinClassView>(root->Q("JoinCode"), true);
    deletingProfile = Make<PageView>(root->Q("DeletingProfile"), true);
    avatars = Make<AvatarChoiceView>(root->Q("Avatars"));
    avatars->Tapped.Add(*this, [this](int avatarNumber) { avatars->SetValue(avatarNumber); });
    placementIntro = Make<PlacementAssessmentGrownupPortalIntroController>(root);
}

void GrownupPortalManager::RegisterButtons() {
    const auto on = [this](const char* button, std::function<void()> action) {
        root->Q<Button>(button)->Clicked.Add(*this, std::move(action));
    };
    on("CloseButton", [this] { HandleCloseButton(); });
    on("AddProfile", [this] { Leave(SceneIndex::OlderFTUE); });
    on("GrownupGuides",
       [] { LessonMapEvents::ClickedGrownupGuideButton(false, GrownupGuideAnalyticsLocation::Grownup); });
    on("TakeTest", [this] { TakePlacementAssessment(); });
    on("ChangeEmail", [this] { OpenEmailForm(); });
    on("LogOut", [] { LessonMapEvents::OpeningDialog(LogoutDialog()); });
    on("Downloads", [] { Device::I().OpenUrl(AppManager::AppResourceUrl()); }); // has a login: never log it
    on("PhysicalBooks", [] {
        AnalyticsManager::I().RecordExternalLinkClicked("physical_books_amazon");
        Device::I().OpenUrl(Website::PhysicalBooks);
    });
    const std::pair<const char*, const char*> links[] = {{"WebsiteButton", Website::Home},
                                                         {"SupportButton", Website::SupportMail},
                                                         {"PrivacyButton", Website::Privacy},
                                                         {"TermsButton", Website::Terms},
                                                         {"DeleteAccountButton", Website::AccountDeletion()}};
    for (auto [button, address] : links) on(button, [address] { Device::I().OpenUrl(address); });

    on("SetActive", [this] { Users().EquipChild(currentChildId); });
    on("EditName", [this] { WithChild(&GrownupPortalManager::OpenChildNameForm); });
    on("EditAvatar", [this] { WithChild(&GrownupPortalManager::OpenAvatarSelection); });
    on("EnterJoinCode", [this] { WithChild(&GrownupPortalManager::OpenJoinCodeEntry); });
    on("JoinDifferentClass", [this] { WithChild(&GrownupPortalManager::OpenJoinCodeEntry); });
    on("JoinedClassButton", [this] {
        if (currentPage == JoinCodeEntry) ClosePage();
    });
    on("DeleteProfile", [this] { WithChild(&GrownupPortalManager::AskToDelete); });
}

void GrownupPortalManager::RegisterEvents() {
    GrownupPortalEvents::OpeningGrownupPortal.Add(*this, [this](Page page) { Open(page); });
    UserManager::UserUpdated.Add(*this, [this] {
        if (isOpen) Fill();
    });
    emailForm->Submitted.Add(*this, [this](const std::string& address) {
        Save(emailForm, AccountChanges::ChangeEmail(address), "Error changing email").Forget();
    });
    childNameForm->Submitted.Add(*this, [this](const std::string& name) {
        const auto child = Users().GetChildById(currentChildId);
        if (!child) return;
        const ChildModel renamed = QvApiManager::ChangeNameRequest(*child, name);
        Save(childNameForm, AccountChanges::UpdateChild(renamed), "Error Changing Name").Forget();
    });
    PlacementAssessmentEvents::IntroCancel.Add(
        *this, [this] { placementIntro->HidePlacementAssessmentIntroView(); });
    PlacementAssessmentEvents::IntroContinue.Add(*this, [this] {
        if (!isOpen) return; // another page has offered the assessment
        AnalyticsManager::I().PlacementAssessmentOpen();
        TemporaryData().OpenGrownupPanelOnMapLoad = true;
        Leave(SceneIndex::PlacementAssessment, LoadingScreenVariant::Blank);
    });
}

// --- Pages ---

static void ShowFromTop(const Held<PageView>& page) {
    if (auto scroll = page->Top()->Q<ScrollView>()) scroll->SetOffset({});
    page->Show();
}

void GrownupPortalManager::Open(Page page) {
    if (!isOpen) {
        isOpen = true;
        Fill();
        ShowFromTop(pages[Landing]);
        LessonMapEvents::OpeningGrownupPortal();
        MapTabEvents::HideTabs(/*isAnimated*/ false);
    }
    if (page == EmailForm) {
        CloseChildProfile();
        OpenEmailForm();
    } else if (page != Landing) {
        Log::Warning("Opening to grownup portal page {} not implemented, defaulting to landing page.",
                     EnumName(page));
    }
}

void GrownupPortalManager::Close() {
    isOpen = false;
    pages[Landing]->HideAsync().Forget();
    // The newer map and the older one have their own events for this.
    LessonsMapEvents::GrownupPanelClosed();
    LessonMapEvents::ClosedGrownupPortal();
    GrownupPortalEvents::ClosingGrownupPortal();
    MapTabEvents::ShowTabs(/*isAnimated*/ false);
}

static GrownupPortalPage ParentOf(GrownupPortalPage page) {
    switch (page) {
    case ChildNameForm:
    case AvatarSelection:
    case JoinCodeEntry:
        return ChildProfile;
    default:
        return Landing;
    }
}

void GrownupPortalManager::ShowPage(Page page) {
    if (!isOpen || currentPage != ParentOf(page)) return; // a repeated tap, or one on a page that's closing
    currentPage = page;
    ++pageChanges;
    ShowFromTop(pages[page]);
}

void GrownupPortalManager::ClosePage() {
    ++pageChanges;
    pages[currentPage]->HideAsync().Forget();
    currentPage = ParentOf(currentPage);
}

void GrownupPortalManager::CloseChildProfile() {
    while (currentPage != Landing && currentPage != EmailForm) ClosePage();
}

// A new avatar is saved when its page closes.
void GrownupPortalManager::HandleCloseButton() {
    if (!isOpen) return;
    if (currentPage == Landing) return Close();
    const auto child = Users().GetChildById(currentChildId);
    const bool isNewAvatar =
        currentPage == AvatarSelection && child && child->avatarNumber != avatars->Value();
    if (!isNewAvatar) return ClosePage();
    const ChildModel changed = QvApiManager::ChangeAvatarRequest(*child, avatars->Value());
    Save({}, AccountChanges::UpdateChild(changed), "Error Setting Avatar").Forget();
}

void GrownupPortalManager::Leave(SceneIndex scene, LoadingScreenVariant variant) {
    root->SetTakesHitsInTree(false);
    LoadingScreenManager::I()->OpenScene(scene, variant);
}

void GrownupPortalManager::Fill() {
    FillLanding();
    if (const auto child = Users().GetChildById(currentChildId)) return FillChildProfile(*child);
    CloseChildProfile(); // no profile has been opened, or its child has left the family
}

void GrownupPortalManager::FillLanding() {
    FillChildButtons();
    const GrownupModel& grownup = Users().Grownup();
    root->Q("AddProfile")->SetDisplayed(grownup.children.size() < AccountChanges::ChildLimit);

    const int guides = GrownupGuideUtil::GetUnreadGrownupGuideCount();
    root->Q("GrownupGuidesNotificationIcon")->SetDisplayed(guides > 0);
    root->Q<Label>("GrownupGuidesNotificationIconLabel")->SetText(std::to_string(guides));
    root->Q("PhysicalBooks")->SetDisplayed(RemoteConfigManager::I().IsPhysicalBooksUiEnabled());

    const auto child = Users().CurrentChild();
    const int placement = child ? child->placementLessonIndex : 0;
    root->Q("PlacementInfo")->SetDisplayed(Users().IsPlacementAssessmentAvailable());
    root->Q("PlacementStatus")->SetDisplayed(placement > 0);
    root->Q<Label>("PlacementStatus")->SetText("Placed at lesson " + std::to_string(placement));
    root->Q("TakeTest")->Q<Label>()->SetText(placement > 0 ? "Retake Test" : "Take Test");
    root->Q<Label>("EmailAddress")
        ->SetText(grownup.emailAddr.empty() ? "None yet" : Literal(grownup.emailAddr));
    root->Q<Label>("AppVersionLabel")->SetText("v" + Device::AppVersion());
}

void GrownupPortalManager::FillChildButtons() {
    const auto& children = Users().Children();
    const auto current = Users().CurrentChild();
    const auto container = root->Q("ChildButtonContainer");
    container->Clear();
    for (auto& child : children) {
        auto button = container->Add<QVUI::Controls::ProfileButton>();
        button->SetChildName(Literal(child->childsName));
        button->SetChildAvatar(Sprite(child->GetAvatar().Shared()));
        button->SetIsActive(current == child);
        button->SetBypassLeftMargin(child == children.front());
        button->Clicked.Add(*this, [this, child] {
            currentChildId = child->childsId;
            FillChildProfile(*child);
            ShowPage(ChildProfile);
        });
    }
}

void GrownupPortalManager::FillChildProfile(const ChildModel& child) {
    const auto page = pages[ChildProfile]->Top();
    const bool isCurrent = child.childsId == Users().CurrentChild()->childsId;
    AboutChild::Fill(page, child);
    page->Q("Avatar")->Style().backgroundImage = child.GetAvatar();
    page->Q<Label>("LessonLabel")->SetText(AboutChild::Lesson(child));
    page->Q("ActiveStatus")->SetDisplayed(isCurrent);
    page->Q("SetActive")->SetDisplayed(!isCurrent);
    page->Q("ClassCard")->SetDisplayed(child.teacherId < 1);
    page->Q("ManageClassCard")->SetDisplayed(child.teacherId >= 1);
    page->Q<Label>("TeacherNameLabel")->SetText(Literal(child.teacherName));
    page->Q("DangerCard")->SetDisplayed(Users().Children().size() > 1);
}

// --- The account ---

void GrownupPortalManager::TakePlacementAssessment() {
    const auto child = Users().CurrentChild();
    placementIntro->SetChildData(child->childsName, child->GetAvatar());
    placementIntro->ShowPlacementAssessmentIntroView();
}

void GrownupPortalManager::OpenEmailForm() {
    emailForm->SetData(Users().Grownup().emailAddr);
    ShowPage(EmailForm);
}

Task<> GrownupPortalManager::Save(Held<TextFormView> form, Task<QvWebResponse> change,
                                  std::string failureTitle) {
    const int initialPageChanges = pageChanges;
    const QvWebResponse response = co_await change;
    const bool isSaved = response.Status == QvResponseStatus::Success;
    if (!isSaved) LessonMapEvents::OpeningDialog(RefusalDialog(response, failureTitle));
    if (!IsAlive()) co_return;
    const bool hasLeftPage = pageChanges != initialPageChanges;
    if (hasLeftPage) co_return;
    if (isSaved)
        ClosePage();
    else if (form)
        form->EnableSaveButton();
}

// --- A child ---

void GrownupPortalManager::WithChild(void (GrownupPortalManager::*action)(const ChildModel&)) {
    if (const auto child = Users().GetChildById(currentChildId)) (this->*action)(*child);
}

void GrownupPortalManager::OpenChildNameForm(const ChildModel& child) {
    childNameForm->SetData(child.childsName);
    ShowPage(ChildNameForm);
}

void GrownupPortalManager::OpenAvatarSelection(const ChildModel& child) {
    AboutChild::Fill(pages[AvatarSelection]->Top(), child);
    avatars->SetValue(child.avatarNumber);
    ShowPage(AvatarSelection);
}

void GrownupPortalManager::OpenJoinCodeEntry(const ChildModel& child) {
    joinClass->SetData(child);
    ShowPage(JoinCodeEntry);
}

void GrownupPortalManager::AskToDelete(const ChildModel& child) {
    ProfileDeletion::Ask(child, [this, id = child.childsId] { DeleteChild(id).Forget(); });
}

// Shows a page about the deletion for long enough to be read.
Task<> GrownupPortalManager::DeleteChild(std::string childId) {
    static constexpr double MinTimeInMilliseconds = 2000;
    const auto child = Users().GetChildById(childId);
    if (!child) co_return;
    AboutChild::Fill(deletingProfile->Top(), *child);
    ButtonExtensions::EnableLoopingAnimation(root->Q("IconLoader"));
    deletingProfile->Show();
    const auto deletion = Users().DeleteChild(childId);
    co_await Delay(MinTimeInMilliseconds);
    co_await deletion;
    ProfileDeletion::ShowOutcome(childId);
    if (!IsAlive()) co_return;
    co_await deletingProfile->HideAsync();
    ButtonExtensions::DisableLoopingAnimation(root->Q("IconLoader"));
}
