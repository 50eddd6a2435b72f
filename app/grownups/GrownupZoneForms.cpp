#include "app/grownups/GrownupZoneForms.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/HelpersAndExtensions.h"
#include "app/user/UserManager.h"
#include "engine/device/Language.h"
#include "engine/ui/TextField.h"

#include <cctype>

// --- A child ---

void EditProfileView::SetVisualElements() {
    FormView::SetVisualElements();
    name = Field("EditProfileNameInput");
    gender = Choice("EditProfileGenderField", {"Boy", "Girl", "Unspecified"});
    avatars = Make<AvatarChoiceView>(TopElement->Q("EditProfileAvatars"));
}

void EditProfileView::RegisterButtonCallbacks() {
    gender->Changed.Add(*this, [this] { UpdateSaveButton(); });
    avatars->Tapped.Add(*this, [this](int avatarNumber) {
        avatars->SetValue(avatarNumber);
        UpdateSaveButton();
    });
    FormView::RegisterButtonCallbacks();
}

void EditProfileView::SetData(const ChildModel& child) {
    if (IsAwaitingAnswer() && child.childsId == stored.childsId) return; // keeps what's being saved
    name->SetTextWithoutEvent(child.childsName);
    gender->SetValue(ChildDataHelpers::GenderToDisplayLabel(child.childsGender));
    avatars->SetValue(child.avatarNumber);
    stored = WithFieldValues(child); // a value that the fields show differently doesn't count as a change
    EnableSaveButton();
}

ChildModel EditProfileView::WithFieldValues(ChildModel child) const {
    child.childsName = TrimmedText(name);
    child.childsGender = ChildDataHelpers::DisplayLabelToGender(gender->Value());
    child.avatarNumber = avatars->Value();
    return child;
}

// The gender that the form would send for this one: "unspecified" if it's unknown.
static std::string GenderInForm(const std::string& gender) {
    return ChildDataHelpers::DisplayLabelToGender(ChildDataHelpers::GenderToDisplayLabel(gender));
}

// Untouched fields use the latest values, since an earlier save may have been completed in the meantime.
void EditProfileView::Send() {
    ChildModel child = Edited();
    if (const auto latest = Users().GetChildById(child.childsId)) {
        if (child.childsName == stored.childsName) child.childsName = Language::Trim(latest->childsName);
        if (child.childsGender == stored.childsGender)
            child.childsGender = GenderInForm(latest->childsGender);
        if (child.avatarNumber == stored.avatarNumber) child.avatarNumber = latest->avatarNumber;
    }
    GrownupZoneEvents::EditProfileSaveRequested(child);
}

bool EditProfileView::CanBeSent() const {
    const ChildModel child = Edited();
    return child.childsName != stored.childsName || child.childsGender != stored.childsGender ||
           child.avatarNumber != stored.avatarNumber;
}

std::string EditProfileView::Problem() const {
    return TrimmedText(name).empty() ? "Please enter a name." : "";
}

// --- The grown-up ---

void GrownupProfileView::SetVisualElements() {
    FormView::SetVisualElements();
    name = Field("GrownupProfileNameInput");
    email = Field("GrownupProfileEmailInput");
    relation = Choice("GrownupProfileRelationField",
                      {GrownupModel::Mom, GrownupModel::Dad, GrownupModel::Grandparent,
                       GrownupModel::Guardian, GrownupModel::Teacher, GrownupModel::Other},
                      "Select relationship");
}

void GrownupProfileView::RegisterButtonCallbacks() {
    relation->Changed.Add(*this, [this] { UpdateSaveButton(); });
    FormView::RegisterButtonCallbacks();
}

void GrownupProfileView::SetData(const GrownupModel& grownup) {
    if (IsAwaitingAnswer()) return; // keeps what's being saved
    name->SetTextWithoutEvent(grownup.grownupName);
    email->SetTextWithoutEvent(grownup.emailAddr);
    relation->SetValue(grownup.grownupRelation);
    stored = Edited(); // what the fields show now, so that later edits count as changes
    EnableSaveButton();
}

GrownupZoneEvents::GrownupProfile GrownupProfileView::Edited() const {
    return {TrimmedText(name), TrimmedText(email), relation->Value()};
}

// An untouched address uses the latest value, since a sync may have updated it in the meantime.
void GrownupProfileView::Send() {
    GrownupZoneEvents::GrownupProfile profile = Edited();
    if (profile.email == stored.email) profile.email = Users().Grownup().emailAddr;
    GrownupZoneEvents::GrownupProfileSaveRequested(profile);
}

std::string GrownupProfileView::Problem() const {
    const auto [typedName, typedEmail, chosenRelation] = Edited();
    const bool isFilledIn = !typedName.empty() && !typedEmail.empty() && !chosenRelation.empty();
    return isFilledIn ? "" : "Please fill in all fields.";
}

void AddEmailView::SetVisualElements() {
    FormView::SetVisualElements();
    email = Field("AddEmailInput");
}

void AddEmailView::SetData() {
    if (IsAwaitingAnswer()) return; // keeps the address that's being saved
    email->SetTextWithoutEvent("");
    EnableSaveButton();
}

bool AddEmailView::CanBeSent() const { return HelpersAndExtensions::IsValidEmail(TrimmedText(email)); }

// --- Help ---

void ContactSupportView::SetVisualElements() {
    FormView::SetVisualElements();
    name = Field("ContactSupportNameInput");
    email = Field("ContactSupportEmailInput");
    message = Field("ContactSupportMessageInput");
    reason = Choice("ContactSupportReasonField",
                    {"Technical Issue", "Account & Billing", "Feedback", "Other"}, "Select a reason");
}

void ContactSupportView::RegisterButtonCallbacks() {
    reason->Changed.Add(*this, [this] { UpdateSaveButton(); });
    FormView::RegisterButtonCallbacks();
}

void ContactSupportView::SetData(const GrownupModel& grownup) {
    if (IsAwaitingAnswer()) return; // keeps the message that's being sent
    name->SetTextWithoutEvent(grownup.grownupName);
    email->SetTextWithoutEvent(grownup.emailAddr);
    message->SetTextWithoutEvent("");
    reason->SetValue("");
    EnableSaveButton();
}

bool ContactSupportView::CanBeSent() const {
    return !TrimmedText(name).empty() && !TrimmedText(email).empty() && !reason->Value().empty() &&
           !TrimmedText(message).empty();
}

void ContactSupportView::Send() {
    GrownupZoneEvents::ContactSupportSubmitRequested(
        {TrimmedText(name), TrimmedText(email), reason->Value(), TrimmedText(message)});
}

// --- A class ---

static constexpr size_t HalfOfCode = 4;

// Leaves out everything else, and whatever exceeds a code's length.
static std::string LettersAndDigits(std::string text) {
    std::erase_if(text, [](char c) { return !std::isalnum(static_cast<unsigned char>(c)); });
    return text.substr(0, 2 * HalfOfCode);
}

void JoinCodeEntryView::SetVisualElements() {
    FormView::SetVisualElements();
    code = Field("JoinCodeTextField");
}

void JoinCodeEntryView::RegisterButtonCallbacks() {
    code->On<ValueChanged<std::string>>(*this, [this](auto& event) { ShowFormatted(event.newValue); });
    FormView::RegisterButtonCallbacks();
}

// The position that has this many of the code's characters after it, not counting the hyphen.
static size_t CaretBeforeLast(size_t characters, const std::string& code) {
    size_t caret = code.size();
    while (characters > 0 && caret > 0) {
        --caret;
        if (code[caret] != '-') --characters;
    }
    return caret;
}

void JoinCodeEntryView::ShowFormatted(const std::string& typed) {
    shown = Format(shown, typed);
    if (shown == typed) return;
    // Keeps the caret before the same characters, so that the middle of the code can be corrected.
    const std::u32string textBeforeCaret = Language::CodePoints(typed).substr(0, code->Caret());
    const size_t charactersBeforeCaret = LettersAndDigits(Language::FromCodePoints(textBeforeCaret)).size();
    const size_t charactersAfterCaret = LettersAndDigits(typed).size() - charactersBeforeCaret;
    const size_t caret = CaretBeforeLast(charactersAfterCaret, shown);
    code->SetTextWithoutEvent(shown);
    code->Select(caret, caret);
}

void JoinCodeEntryView::SetData(const std::string& newChildId) {
    if (IsAwaitingAnswer() && newChildId == childId) return; // keeps the code that's being checked
    childId = newChildId;
    StartOver();
}

void JoinCodeEntryView::StartOver() {
    shown.clear();
    code->SetTextWithoutEvent("");
    EnableSaveButton();
}

bool JoinCodeEntryView::CanBeSent() const { return shown.size() == 2 * HalfOfCode + 1; } // with its hyphen

// While typing, the text becomes ABC, ABCD-, ABCD-E. While deleting, it becomes ABCD-E, ABCD, ABC.
std::string JoinCodeEntryView::Format(const std::string& before, const std::string& after) {
    const std::string oldCode = LettersAndDigits(before);
    std::string newCode = LettersAndDigits(after);
    const bool hadHyphen = before.find('-') != before.npos;
    const bool hasHyphen = after.find('-') != after.npos;
    // Deleting the hyphen also deletes the character before it.
    if (hadHyphen && !hasHyphen && newCode == oldCode) newCode.erase(HalfOfCode - 1, 1);

    // The hyphen appears as soon as half of the code is typed, but not while someone is deleting. It stays if
    // someone types it again or only replaces a character.
    const bool isHalf = newCode.size() == HalfOfCode;
    const bool isTyping = oldCode.size() < HalfOfCode;
    const bool keepsHyphen = oldCode.size() == HalfOfCode && hasHyphen;
    const bool needsHyphen = isHalf ? isTyping || keepsHyphen : newCode.size() > HalfOfCode;
    if (needsHyphen) newCode.insert(HalfOfCode, "-");
    return newCode;
}
