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

    Task<> CheckPin(std::string pin);
    void HandlePinCancelled();
    Task<> GetChildren();
    void ShowFetchError(const QvApiOutcome& response);
    TeacherChild* FindListed(const std::string& childsId); // none if the server hasn't sent the pupil
    void ShowLists();
    void HandleBackButtonClicked(); // to the pupil who has played before
    Task<> SwitchChild(TeacherChild child);
    void Login(std::shared_ptr<ChildModel> child);
    Task<> SetNewAvatar(TeacherChild child);
    void ShowNetworkErrorDialog();
    void ShowError(const std::string& message);

    Ref<Document> mainDocument;
    Held<TeacherAdminMainController> mainController;
    Held<TeacherAdminCarouselController> carouselController;
    std::optional<TeacherGetChildrenResponse> lists; // none before the server has sent some
    CancellationSource visit;                        // what the server answers afterwards doesn't count
    // Of who plays next. It ends with the server's answer, or once the teacher closes the question or asks
    // for something else.
    CancellationSource choice;
};
