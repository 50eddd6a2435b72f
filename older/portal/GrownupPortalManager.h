// GrownupPortalManager: the older pages for grown-ups: who plays, the account, and what there is to read and
// to print. They lie over the older map, and whoever opens them has passed the gate.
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

    void Open(Page page);
    void Close();
    void ShowPage(Page page); // over the one that it belongs to, if that is in view
    void ClosePage();         // which shows the one below
    void CloseChildProfile(); // and what lies over it
    void HandleCloseButton();
    void Leave(SceneIndex scene, LoadingScreenVariant variant = LoadingScreenVariant::Default);
    void Fill(); // with the family as it is now
    void FillLanding();
    void FillChildProfile(const ChildModel& child);

    // --- What a grown-up does ---

    void TakePlacementAssessment();
    void OpenEmailForm();
    void WithChild(void (GrownupPortalManager::*action)(const ChildModel&)); // whose profile is open
    void OpenChildNameForm(const ChildModel& child);
    void OpenAvatarSelection(const ChildModel& child);
    void OpenJoinCodeEntry(const ChildModel& child);
    void AskToDelete(const ChildModel& child);
    Task<> DeleteChild(std::string childId);
    // Closes the page once the server has taken what it holds. One that was left meanwhile stays left. The
    // avatars have no form.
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
    int pageChanges = 0;
    std::string currentChildId; // whose profile was opened last
};
