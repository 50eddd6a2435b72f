// GrownupPortalManager: the older pages for grown-ups: the children, the account, and things to read and
// print. They cover the older map, and open after the gate, or when someone cancels adding a child.
#pragma once

#include "app/companions/PlacementAssessmentGrownupPortalIntroController.h"
#include "app/qvui/AvatarChoiceView.h"
#include "app/shell/LoadingScreenVariant.h"
#include "app/user/ChildModel.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"
#include "older/events/GrownupPortalEvents.h"
#include "older/portal/JoinClassView.h"
#include "older/portal/TextFormView.h"

#include <map>

struct QvWebResponse;
enum class SceneIndex : int32_t;

class GrownupPortalManager : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    using Page = GrownupPortalPage;

    void Created() override;
    void MakePages();
    void RegisterButtons();
    void RegisterEvents();

    // --- Pages ---

    void Open(Page page); // opens Landing, with EmailForm on top of it if requested
    void Close();
    void ShowPage(Page page); // if its parent page is visible, opens on top of it
    void ClosePage();         // returns to the page below
    void CloseChildProfile(); // also closes the page on top of it
    void HandleCloseButton();
    void Leave(SceneIndex scene, LoadingScreenVariant variant = LoadingScreenVariant::Default);
    void Fill(); // fills in the family's current data
    void FillLanding();
    void FillChildButtons();
    void FillChildProfile(const ChildModel& child);

    // --- Actions ---

    void TakePlacementAssessment();
    void OpenEmailForm();
    // Calls the action with the child whose profile is open.
    void WithChild(void (GrownupPortalManager::*action)(const ChildModel&));
    void OpenChildNameForm(const ChildModel& child);
    void OpenAvatarSelection(const ChildModel& child);
    void OpenJoinCodeEntry(const ChildModel& child);
    void AskToDelete(const ChildModel& child);
    Task<> DeleteChild(std::string childId);
    // Closes the page once the server has accepted the change, unless the user has already left the page.
    // `form` is null for avatars, which don't have one.
    Task<> Save(Held<TextFormView> form, Task<QvWebResponse> change, std::string failureTitle);

    Ref<Document> mainDocument;
    Ref<Element> root;
    std::map<Page, Held<PageView>> pages;
    Held<PageView> deletingProfile;
    Held<EmailFormView> emailForm;
    Held<TextFormView> childNameForm;
    Held<AvatarChoiceView> avatars;
    Held<JoinClassView> joinClass;
    Held<PlacementAssessmentGrownupPortalIntroController> placementIntro;

    bool isOpen = false;
    Page currentPage = Page::Landing;
    int pageChanges = 0;        // tells Save whether the user has left the page in the meantime
    std::string currentChildId; // the child whose profile was opened last
};
