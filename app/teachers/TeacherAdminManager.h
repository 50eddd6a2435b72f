// TeacherAdminManager: the scene where a teacher sees the classes and chooses which pupil plays on this
// device. Its parts communicate through TeacherAdminEvents.
#pragma once

#include "app/teachers/TeacherAdminCarouselController.h"
#include "app/teachers/TeacherAdminMainController.h"
#include "app/user/QvApiResponse.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class TeacherAdminManager : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    void Enabled() override;
    void Disabled() override;
    void RegisterEvents();

    Task<> CheckPin(std::string pin);
    void HandlePinCancelled();
    Task<> GetChildren();
    void ShowFetchError(const QvApiOutcome& response);
    void AskForChangedPin();
    TeacherChild* FindListed(const std::string& childsId); // null if the server didn't list the pupil
    void ShowLists();
    void HandleBackButtonClicked(); // returns to the pupil who was playing before
    Task<> SwitchChild(TeacherChild child);
    bool IsSwitchingChild() const { return !childSwitch.IsCancelled(); }
    void StopSwitchingChild() { childSwitch.Cancel(); }
    void ShowSwitchError(const TeacherChild& child, const QvApiOutcome& response);
    void Login(std::shared_ptr<ChildModel> child);
    Task<> SetNewAvatar(TeacherChild child);
    void ShowNetworkErrorDialog();
    void ShowError(const std::string& message);

    Ref<Document> mainDocument;
    Held<TeacherAdminMainController> mainController;
    Held<TeacherAdminCarouselController> carouselController;
    std::optional<TeacherGetChildrenResponse> lists; // empty until the server sends them
    CancellationSource visit;                        // cancelled on exit; later server answers are ignored
    // The switch to the pupil who plays next. Cancelled whenever no switch is in progress, even before the
    // first one and after the server has answered. See IsSwitchingChild.
    CancellationSource childSwitch;
};
