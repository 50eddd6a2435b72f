// GrownupZoneManager: the pages for grown-ups: the children and their progress, the account, and help. Pages
// that change something or lead out of the app are behind the gate, which asks once per visit.
#pragma once

#include "app/base/SceneIndex.h"
#include "app/engagement/AnalyticsLocations.h"
#include "app/grownups/GrownupZoneForms.h"
#include "app/grownups/GrownupZoneRequests.h"
#include "app/grownups/WhatsNextView.h"
#include "app/qvui/Dialog.h"
#include "app/qvui/Toaster.h"
#include "app/user/ChildModel.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

#include <map>

// All pages open on top of Home, and those after ChildProfile on top of ChildProfile.
enum class GrownupZonePage {
    Home,
    ContactSupport,
    GrownupProfile,
    AddEmail,
    Resources,
    ChildProfile,
    EditProfile,
    JoinCodeEntry,
    ClassDetails,
};
constexpr bool OpensOnTopOfChildProfile(GrownupZonePage page) { return page > GrownupZonePage::ChildProfile; }

class GrownupZoneManager : public Script {
public:
    void SetUpdateAvailable(bool isAvailable); // whether the store has a newer version

    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    using Page = GrownupZonePage;
    using Destination = GrownupGateAnalyticsDestination;
    using ChildAction = void (GrownupZoneManager::*)(const ChildModel&);

    void Created() override;
    void MakeViews();
    void RegisterButtons();
    void RegisterToggles();
    void RegisterEvents();
    void OpenRequestedPage();
    // Refills the home page and the open child's profile, but no forms, if the family's data has changed.
    void RefillPages();

    // --- Pages ---

    bool IsChildPageOpen() const { return currentPage >= Page::ChildProfile; }
    Task<> ShowPage(Page page); // ignored while another page opens or closes
    void GoBack();
    void Ask(DialogDataModel question);
    void Leave(SceneIndex scene);
    void RequireGrownupGate(std::function<void()> callback,
                            Destination destination = Destination::GrownupPanelOpen);
    // Sends one form at a time: until there's an answer, saving another does nothing. On success, closes the
    // form if it's still open.
    Task<> Save(Held<FormView> form, std::function<Task<GrownupZoneAnswer>()> request);
    void FinishForm(FormView& form, const GrownupZoneAnswer& answer);
    // Shows the answer, unless it's about one child and another child's page is open. The ID is empty if the
    // answer isn't about a child.
    void ShowAnswer(const GrownupZoneAnswer& answer, const std::string& childId);

    // --- The account ---

    void OpenGrownupProfile();
    Task<> OpenAddEmail(AddEmailEntryPoint entryPoint);
    void OpenContactSupport();
    void OpenGrownupGuides();

    // --- Children ---

    void FillHome();
    void AddChildCard(const ChildModel& child);
    void OpenChildProfile(const std::string& childId);
    void FillChildProfile(const ChildModel& child);
    void WithChild(std::string childId, ChildAction action,
                   Destination destination = Destination::GrownupPanelOpen); // behind the gate
    void OpenEditProfile(const ChildModel& child);
    void OpenClass(const ChildModel& child);
    void SetActive(const ChildModel& child);
    void TakePlacementAssessment(const ChildModel& child);
    void AskToDelete(const ChildModel& child);
    Task<bool> DeleteChild(std::string childId);

    Ref<Document> mainDocument;
    Ref<Element> root;
    std::map<Page, Held<PageView>> pages; // all except the home page
    Held<EditProfileView> editProfile;
    Held<JoinCodeEntryView> joinCodeEntry;
    Held<GrownupProfileView> grownupProfile;
    Held<AddEmailView> addEmail;
    Held<ContactSupportView> contactSupport;
    Held<WhatsNextView> whatsNext; // on a child's profile
    std::vector<Held<WhatsNextView>> whatsNextOnCards;
    Held<PickerModalView> picker;
    Held<Dialog> dialog;
    Held<Toaster> toaster;

    Page currentPage = Page::Home;
    std::string currentChildId;  // the child whose profile was opened last
    std::string shownFamilyData; // the family's data when the pages were last filled
    AddEmailEntryPoint addEmailEntryPoint = AddEmailEntryPoint::GrownupZoneCard;
    bool isTransitioning = false, isNavigating = false, isGrownupGatePassed = false;
    bool isSaving = false, isDeletingProfile = false;
};
