// UIProfileManagementAccount: a child's page in the older panel for grown-ups, with her class and whether
// she's the current child. Choices made in its popups have no effect.
#pragma once

#include "app/user/ChildModel.h"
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
    void Fill(); // fills in the child's current data
    void ShowClass(const ChildModel& child, bool isInClass, const std::string& teacher);
    ChildHandle SelectedChild() const; // null if she's no longer in the family

    void OnSetActiveButtonClicked();
    void OnEnterJoinCodeButtonClicked();

    void OnEditNameButtonClicked();
    void OnEditNameExitButtonClicked() { nameEditPopUp->SetActive(false); }

    void OnEditAvatarSelectionButtonClicked();
    void OnSelectAvatarSelectionButtonClicked(int avatarNumber);
    void OnExitAvatarSelectionButtonClicked() { avatarSelectionPopUp->SetActive(false); }

    void OnDeleteButtonClicked();

    Ref<CanvasText> childsName, childsLesson;
    Ref<CanvasImage> childsAvatar;
    Ref<Object> isActiveLogo, setActiveButton, deleteChildButton;
    Ref<CanvasText> joinCodeHeaderText, joinCodeDetailText, joinCodeButtonText;
    Ref<Object> nameEditPopUp;
    Ref<CanvasTextField> nameEditText;
    Ref<Object> avatarSelectionPopUp, avatarSelection;
    Asset<ObjectTemplate> avatarTemplate;

    std::string childsId;
    std::vector<Ref<AvatarProfileSlot>> avatars;
};
