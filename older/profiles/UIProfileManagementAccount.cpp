#include "older/profiles/UIProfileManagementAccount.h"

#include "app/base/ChildDataHelpers.h"
#include "app/grownups/AboutChild.h"
#include "app/qvui/AvatarChoiceView.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/user/AccountChanges.h"
#include "app/user/UserManager.h"
#include "engine/device/Language.h"
#include "older/events/GrownupPortalEvents.h"
#include "older/portal/ProfileDeletion.h"
#include "older/portal/RefusalDialog.h"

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
        {"OnEditNameCompletedButtonClicked", &Self::OnEditNameCompletedButtonClicked},
        {"OnEditAvatarSelectionButtonClicked", &Self::OnEditAvatarSelectionButtonClicked},
        {"OnExitAvatarSelectionButtonClicked", &Self::OnExitAvatarSelectionButtonClicked},
        {"OnDeleteButtonClicked", &Self::OnDeleteButtonClicked}};
    return all;
}

void UIProfileManagementAccount::Fields(Archive& archive) {
    EACH_FIELD(archive, childsName, childsLesson, childsAvatar, isActiveLogo, setActiveButton,
               deleteChildButton, joinCodeHeaderText, joinCodeDetailText, joinCodeButtonText, nameEditPopUp,
               nameEditWarning, nameEditText, editNameSubmitButton, avatarSelectionPopUp, avatarSelection,
               avatarTemplate);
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
    GrownupPortalEvents::ClassJoinCodeSuccess.Add(*this, [this](const auto&, const std::string& teacher) {
        if (const auto child = SelectedChild()) ShowClass(*child, true, teacher);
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
    deleteChildButton->SetActive(Users().Children().size() > 1 && Users().Grownup().districtId < 1);
    ShowClass(*child, child->teacherId > 0, child->teacherName);
}

void UIProfileManagementAccount::OnSetActiveButtonClicked() { Users().EquipChild(childsId); }

// --- The class ---

void UIProfileManagementAccount::ShowClass(const ChildModel& child, bool isInClass,
                                           const std::string& teacher) {
    const auto about = [&](const char* text) {
        return ChildDataHelpers::InsertChildData(text, child.childsName, child.childsGender,
                                                 {{"teachername", teacher}});
    };
    joinCodeHeaderText->text = about(!isInClass        ? JoinCodeHeaderText
                                     : teacher.empty() ? JoinCodeHeaderTextDifferentClass
                                                       : JoinCodeHeaderTextCurrentTeacher);
    joinCodeDetailText->text = about(isInClass ? JoinCodeDetailTextDifferentClass : JoinCodeDetailText);
    joinCodeButtonText->text = isInClass ? JoinAnotherClassText : EnterJoinCodeText;
}

void UIProfileManagementAccount::OnEnterJoinCodeButtonClicked() {
    GrownupPortalEvents::OpeningJoinCodeEntryPageOld(childsId);
}

// --- Name and picture ---

Task<bool> UIProfileManagementAccount::Save(std::string childId, ChildChange change,
                                            std::string failureTitle) {
    const QvWebResponse response = co_await AccountChanges::UpdateChild(childId, change);
    const bool isSaved = response.Status == QvResponseStatus::Success;
    if (!isSaved) LessonMapEvents::OpeningDialog(RefusalDialog(response, failureTitle));
    co_return isSaved;
}

void UIProfileManagementAccount::OnEditNameButtonClicked() {
    nameEditText->SetTextWithoutEvent(childsName->text);
    nameEditWarning->SetActive(false);
    nameEditPopUp->SetActive(true);
}

void UIProfileManagementAccount::OnEditNameCompletedButtonClicked() {
    const std::string name = Language::Trim(nameEditText->Text());
    const bool hasLetters = Language::HasLetters(name);
    nameEditWarning->SetActive(!hasLetters);
    const auto child = SelectedChild();
    if (hasLetters && child) SaveName(child->childsId, name).Forget();
}

Task<> UIProfileManagementAccount::SaveName(std::string ofChild, std::string name) {
    editNameSubmitButton->interactable = false;
    const bool isSaved = co_await Save(ofChild, {.name = name}, "Error Changing Name");
    if (!IsAlive()) co_return;
    editNameSubmitButton->interactable = true;
    const bool isStillTyped = childsId == ofChild && Language::Trim(nameEditText->Text()) == name;
    if (isSaved && isStillTyped) OnEditNameExitButtonClicked();
}

void UIProfileManagementAccount::OnEditAvatarSelectionButtonClicked() {
    OnSelectAvatarSelectionButtonClicked(SelectedChild()->avatarNumber);
    avatarSelectionPopUp->SetActive(true);
}

void UIProfileManagementAccount::OnSelectAvatarSelectionButtonClicked(int avatarNumber) {
    childAvatarNumber = avatarNumber;
    for (int i = 0; i < int(avatars.size()); ++i) avatars[size_t(i)]->Select(i == avatarNumber);
}

void UIProfileManagementAccount::OnExitAvatarSelectionButtonClicked() {
    avatarSelectionPopUp->SetActive(false);
    const auto child = SelectedChild();
    if (child && child->avatarNumber != childAvatarNumber)
        Save(child->childsId, {.avatarNumber = childAvatarNumber}, "Error Setting Avatar").Forget();
}

// --- Deletion ---

void UIProfileManagementAccount::OnDeleteButtonClicked() {
    if (const auto child = SelectedChild())
        ProfileDeletion::Ask(*child, [id = childsId] { Delete(id).Forget(); });
}

Task<> UIProfileManagementAccount::Delete(std::string childsId) {
    co_await Users().DeleteChild(childsId);
    ProfileDeletion::TellOutcome(childsId);
}
