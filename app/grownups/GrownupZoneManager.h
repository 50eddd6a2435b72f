// GrownupZoneManager: the pages for grown-ups: who plays and how far each child is, the account, and help.
// Pages that change something or lead out of the app stand behind the gate, which asks once in a visit.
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

// All pages lie over Home, and those after ChildProfile also over ChildProfile.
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

class GrownupZoneManager : public Script {
public:
    void SetUpdateAvailable(bool isAvailable); // of the app, in the store

    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    using Page = GrownupZonePage;
    using Destination = GrownupGateAnalyticsDestination;
    using ChildAction = void (GrownupZoneManager::*)(const ChildModel&);

    void Created() override;
    void MakeViews();
    void RegisterButtons();
    void RegisterEvents();
    void ShowChanges(); // of the account or the children. Forms stay as they are

    // --- Pages ---

    Task<> ShowPage(Page page); // passed over while another one comes or goes
    void GoBack();
    void Ask(DialogDataModel question);
    void Leave(SceneIndex scene);
    void RequireGrownupGate(std::function<void()> callback,
                            Destination destination = Destination::GrownupPanelOpen);
    // One at a time: a tap meanwhile does nothing. A success closes the page, but no other one.
    Task<> Save(Held<FormView> form, std::function<Task<GrownupZoneAnswer>()> request);
    // About one child, or about the grown-up. Never on the page of another child.
    void Tell(const GrownupZoneAnswer& answer, const std::string& childId);

    // --- The account ---

    void OpenGrownupProfile();
    Task<> OpenAddEmail(AddEmailEntryPoint entryPoint);
    void OpenContactSupport();
    void OpenGrownupGuides();

    // --- Children ---

    void FillHome();
    void OpenChildProfile(const std::string& childId);
    void FillChildProfile(const ChildModel& child);
    void WithChild(std::string childId, ChildAction action,
                   Destination destination = Destination::GrownupPanelOpen); // behind the gate
    void OpenEditProfile(const ChildModel& child);
    void OpenClass(const ChildModel& child);
    void SetActive(const ChildModel& child);
    void TakePlacementAssessment(const ChildModel& child);
    void AskToDelete(const ChildModel& child);
    Task<bool> DeleteChild(std::string childId); // false: it can be tried again

    Ref<Document> mainDocument;
    Ref<Element> root;
    std::map<Page, Held<PageView>> pages; // all but the home page
    Held<EditProfileView> editProfile;
    Held<JoinCodeEntryView> joinCodeEntry;
    Held<GrownupProfileView> grownupProfile;
    Held<AddEmailView> addEmail;
    Held<ContactSupportView> contactSupport;
    Held<WhatsNextView> whatsNext; // on the profile of a child
    std::vector<Held<WhatsNextView>> cards;
    Held<PickerModalView> picker;
    Held<Dialog> dialog;
    Held<Toaster> toaster;

    Page currentPage = Page::Home;
    std::string currentChildId; // the child whose profile was opened last
    std::string shown;          // the family, as it was when the pages were filled
    AddEmailEntryPoint addEmailEntryPoint = AddEmailEntryPoint::GrownupZoneCard;
    bool isTransitioning = false, isNavigating = false, isGrownupGatePassed = false;
    bool isSaving = false, isDeletingProfile = false;
};
