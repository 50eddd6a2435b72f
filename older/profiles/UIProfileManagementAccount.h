// UIProfileManagementAccount: the page of one child within the older panel for grown-ups: its name and
// picture, whether it plays now, and its class.
#pragma once

#include "app/user/AccountChanges.h"
#include "engine/base/Task.h"
#include "engine/canvas/CanvasTextField.h"
#include "engine/scene/ObjectTemplate.h"
#include "older/profiles/AvatarProfileSlot.h"

class UIProfileManagementAccount : public Script {
public:
    void Show(const std::string& newChildsId);
    void Hide() { GetObject()->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Fill(); // with the child as it is now
    void ShowClass(const ChildModel& child, bool isInClass, const std::string& teacher);
    ChildHandle SelectedChild() const; // none once it has left the family

    void OnSetActiveButtonClicked();
    void OnEnterJoinCodeButtonClicked();

    void OnEditNameButtonClicked();
    void OnEditNameExitButtonClicked() { nameEditPopUp->SetActive(false); }
    void OnEditNameCompletedButtonClicked();
    Task<> SaveName(std::string ofChild, std::string name);

    void OnEditAvatarSelectionButtonClicked();
    void OnSelectAvatarSelectionButtonClicked(int avatarNumber);
    void OnExitAvatarSelectionButtonClicked(); // which keeps the new one
    Task<bool> Save(std::string childId, ChildChange change, std::string failureTitle);

    void OnDeleteButtonClicked();
    static Task<> Delete(std::string childsId);

    Ref<CanvasText> childsName, childsLesson;
    Ref<CanvasImage> childsAvatar;
    Ref<Object> isActiveLogo, setActiveButton, deleteChildButton;
    Ref<CanvasText> joinCodeHeaderText, joinCodeDetailText, joinCodeButtonText;
    Ref<Object> nameEditPopUp, nameEditWarning;
    Ref<CanvasTextField> nameEditText;
    Ref<CanvasButton> editNameSubmitButton;
    Ref<Object> avatarSelectionPopUp, avatarSelection;
    Asset<ObjectTemplate> avatarTemplate;

    std::string childsId;
    std::vector<Ref<AvatarProfileSlot>> avatars;
    int childAvatarNumber = 0; // that was chosen last
};
