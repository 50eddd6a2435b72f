// TeacherAdminManager: the scene in which a teacher sees the classes, and chooses the pupil who plays on this
// device. Its parts talk over TeacherAdminEvents.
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

    Task<> GetChildren();
    void ShowFetchError(const QvApiOutcome& response);
    void HandleTeacherPinEntered(const std::string& pin);
    void HandlePinCancelled();
    void HandleBackButtonClicked(); // to the pupil who has played before
    Task<> SwitchChild(TeacherChild child);
    void Login(std::shared_ptr<ChildModel> child);
    Task<> SetNewAvatar(TeacherChild child);
    void ShowNetworkErrorDialog();
    void ShowError(const std::string& message);

    Ref<Document> mainDocument;
    Held<TeacherAdminMainController> mainController;
    Held<TeacherAdminCarouselController> carouselController;
    std::vector<TeacherChild> children; // as the server has listed them last
    bool isLoadingNextScene = false;
};
