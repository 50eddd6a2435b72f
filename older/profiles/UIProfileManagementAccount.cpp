#include "older/profiles/UIProfileManagementAccount.h"

#include "app/base/ChildDataHelpers.h"
#include "app/grownups/AboutChild.h"
#include "app/qvui/AvatarChoiceView.h"
#include "app/user/UserManager.h"
#include "older/events/GrownupPortalEvents.h"
#include "older/portal/ProfileDeletion.h"

COMPONENT(UIProfileManagementAccount)

static constexpr const char* JoinCodeHeaderText = "Add {childname} to {genderpossessive} class";
static constexpr const char* JoinCodeHeaderTextDifferentClass = "Add {childname} to another class";
static constexpr const char* JoinCodeHeaderTextCurrentTeacher = "Current class teacher: {teachername}";
static constexpr const char* JoinCodeDetailText =
    "Have a join code and want to add {childname} to {genderpossessive} class?";
static constexpr const char* JoinCodeDetailTextDifferentClass =
    "Have a join code and want to add {childname} to a different class?";
static constexpr const char* EnterJoinCodeText = "Enter Join Code";
static constexpr const char* JoinAnotherClassText = "Join Another Class";

const Messages& UIProfileManagementAccount::Handlers() const {
    using Self = UIProfileManagementAccount;
    static const Messages all{
        {"OnExitButtonClicked", &Self::Hide},
        {"OnSetActiveButtonClicked", &Self::OnSetActiveButtonClicked},
        {"OnEnterJoinCodeButtonClicked", &Self::OnEnterJoinCodeButtonClicked},
        {"OnEditNameButtonClicked", &Self::OnEditNameButtonClicked},
        {"OnEditNameExitButtonClicked", &Self::OnEditNameExitButtonClicked},
        {"OnEditAvatarSelectionButtonClicked", &Self::OnEditAvatarSelectionButtonClicked},
        {"OnExitAvatarSelectionButtonClicked", &Self::OnExitAvatarSelectionButtonClicked},
        {"OnDeleteButtonClicked", &Self::OnDeleteButtonClicked}};
    return all;
}

void UIProfileManagementAccount::Fields(Archive& archive) {
    EACH_FIELD(archive, childsName, childsLesson, childsAvatar, isActiveLogo, setActiveButton,
               deleteChildButton, joinCodeHeaderText, joinCodeDetailText, joinCodeButtonText, nameEditPopUp,
               nameEditText, avatarSelectionPopUp, avatarSelection, avatarTemplate);
}

void UIProfileManagementAccount::Created() {
    for (int i = 0; i < AvatarChoiceView::AvatarCount; ++i) {
        const auto avatar = avatarTemplate->Instantiate(avatarSelection)->Get<AvatarProfileSlot>();
        avatar->SetAvatar(ChildDataHelpers::GetAvatar(i));
        avatar->SlotButton()->Clicked.Add(*this, [this, i] { OnSelectAvatarSelectionButtonClicked(i); });
        avatars.push_back(avatar);
    }
    UserManager::UserUpdated.Add(*this, [this] {
        if (GetObject()->IsActive()) Fill();
    });
    GrownupPortalEvents::ClassJoinCodeSuccess.Add(
        *this, [this](const auto& joinedChildsId, const auto&, const auto& teacher) {
            const auto child = SelectedChild();
            if (child && childsId == joinedChildsId) ShowClass(*child, /*isInClass*/ true, teacher);
        });
}

void UIProfileManagementAccount::Show(const std::string& newChildsId) {
    childsId = newChildsId;
    nameEditPopUp->SetActive(false);
    avatarSelectionPopUp->SetActive(false);
    GetObject()->SetActive(true);
    Fill();
}

ChildHandle UIProfileManagementAccount::SelectedChild() const { return Users().GetChildById(childsId); }

void UIProfileManagementAccount::Fill() {
    const auto child = SelectedChild();
    if (!child) return Hide();
    const bool isCurrent = child == Users().CurrentChild();
    childsName->text = child->childsName;
    childsLesson->text = AboutChild::Lesson(*child);
    childsAvatar->sprite = Sprite(child->GetAvatar().Shared());
    isActiveLogo->SetActive(isCurrent);
    setActiveButton->SetActive(!isCurrent);
    const bool belongsToDistrict = Users().Grownup().districtId > 0;
    deleteChildButton->SetActive(Users().Children().size() > 1 && !belongsToDistrict);
    ShowClass(*child, child->teacherId > 0, child->teacherName);
}

void UIProfileManagementAccount::OnSetActiveButtonClicked() { Users().EquipChild(childsId); }

// --- The class ---

void UIProfileManagementAccount::ShowClass(const ChildModel& child, bool isInClass,
                                           const std::string& teacher) {
    const auto fillIn = [&](const char* text) {
        return ChildDataHelpers::InsertChildData(text, child.childsName, child.childsGender,
                                                 {{"teachername", teacher}});
    };
    // The name of the class's teacher may be unknown.
    const char* header = JoinCodeHeaderText;
    if (isInClass)
        header = teacher.empty() ? JoinCodeHeaderTextDifferentClass : JoinCodeHeaderTextCurrentTeacher;
    joinCodeHeaderText->text = fillIn(header);
    joinCodeDetailText->text = fillIn(isInClass ? JoinCodeDetailTextDifferentClass : JoinCodeDetailText);
    joinCodeButtonText->text = isInClass ? JoinAnotherClassText : EnterJoinCodeText;
}

void UIProfileManagementAccount::OnEnterJoinCodeButtonClicked() {
    GrownupPortalEvents::OpeningJoinCodeEntryPageOld(childsId);
}

// --- Name and picture ---

void UIProfileManagementAccount::OnEditNameButtonClicked() {
    nameEditText->SetTextWithoutEvent(childsName->text);
    nameEditPopUp->SetActive(true);
}

void UIProfileManagementAccount::OnEditAvatarSelectionButtonClicked() {
    OnSelectAvatarSelectionButtonClicked(SelectedChild()->avatarNumber);
    avatarSelectionPopUp->SetActive(true);
}

void UIProfileManagementAccount::OnSelectAvatarSelectionButtonClicked(int avatarNumber) {
    for (int i = 0; i < int(avatars.size()); ++i) avatars[size_t(i)]->Select(i == avatarNumber);
}

// --- Deletion ---

void UIProfileManagementAccount::OnDeleteButtonClicked() {
    if (const auto child = SelectedChild()) ProfileDeletion::Ask(*child, {});
}
