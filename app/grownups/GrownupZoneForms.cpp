#include "app/grownups/GrownupZoneForms.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/HelpersAndExtensions.h"
#include "app/user/GrownupModel.h"
#include "engine/device/Language.h"
#include "engine/ui/TextField.h"

#include <cctype>

static constexpr const char* FillInAll = "Please fill in all fields.";
static std::string ProblemOf(const std::string& email) {
    return HelpersAndExtensions::IsValidEmail(email) ? "" : "Please enter a valid email address.";
}

// --- A child ---

void EditProfileView::SetVisualElements() {
    FormView::SetVisualElements();
    name = Field("EditProfileNameInput");
    gender = Choice("EditProfileGenderField", {"Boy", "Girl", "Unspecified"});
    avatars = Make<AvatarChoiceView>(TopElement->Q("EditProfileAvatars"));
}

void EditProfileView::RegisterButtonCallbacks() {
    name->On<ValueChanged<std::string>>(*this, [this](auto&) { touched.name = Typed(name); });
    gender->Changed.Add(*this, [this] {
        touched.gender = ChildDataHelpers::DisplayLabelToGender(gender->Value());
        CheckSaveButton();
    });
    avatars->Tapped.Add(*this, [this](int avatarNumber) {
        avatars->SetValue(avatarNumber);
        touched.avatarNumber = avatarNumber;
        CheckSaveButton();
    });
    FormView::RegisterButtonCallbacks();
}

void EditProfileView::Fill(const ChildChange& child) {
    Refill(name, *child.name);
    gender->SetValue(ChildDataHelpers::GenderToDisplayLabel(*child.gender));
    avatars->SetValue(*child.avatarNumber);
}

std::string EditProfileView::Problem() const {
    return Language::HasLetters(Typed(name)) ? "" : "Please enter a name.";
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
    name->On<ValueChanged<std::string>>(*this, [this](auto&) { touched.name = Typed(name); });
    email->On<ValueChanged<std::string>>(*this, [this](auto&) { touched.email = Typed(email); });
    relation->Changed.Add(*this, [this] {
        touched.relation = relation->Value();
        CheckSaveButton();
    });
    FormView::RegisterButtonCallbacks();
}

void GrownupProfileView::Fill(const GrownupChange& grownup) {
    Refill(name, *grownup.name);
    Refill(email, *grownup.email);
    relation->SetValue(*grownup.relation);
}

std::string GrownupProfileView::Problem() const {
    return !Language::HasLetters(Typed(name)) || Typed(email).empty() || relation->Value().empty() ? FillInAll
                                                                                                   : "";
}

void AddEmailView::SetVisualElements() {
    FormView::SetVisualElements();
    email = Field("AddEmailInput");
}

void AddEmailView::RegisterButtonCallbacks() {
    email->On<ValueChanged<std::string>>(*this, [this](auto&) { touched.email = Typed(email); });
    FormView::RegisterButtonCallbacks();
}

void AddEmailView::Fill(const GrownupChange& grownup) { Refill(email, *grownup.email); }
std::string AddEmailView::Problem() const { return ProblemOf(Typed(email)); }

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
    reason->Changed.Add(*this, [this] {
        CheckSaveButton();
        GrownupZoneEvents::ContactSupportEdited(Request());
    });
    TopElement->On<ValueChanged<std::string>>(
        *this, [this](auto&) { GrownupZoneEvents::ContactSupportEdited(Request()); });
    FormView::RegisterButtonCallbacks();
}

void ContactSupportView::SetData(const GrownupZoneEvents::SupportRequest& kept) {
    Refill(name, kept.name);
    Refill(email, kept.email);
    Refill(message, kept.message);
    reason->SetValue(kept.reason);
    BeginAnew();
}

void ContactSupportView::Send() {
    const auto request = Request();
    unanswered.push_back(request);
    GrownupZoneEvents::ContactSupportSubmitRequested(request);
}

// Empties the form, unless the grown-up is writing the next message already.
void ContactSupportView::TakeAnswer(const GrownupZoneEvents::SupportRequest& request, bool isDone) {
    if (isDone && Request() == request) {
        message->SetTextWithoutEvent("");
        reason->SetValue("");
    }
    std::erase(unanswered, request);
    CheckSaveButton();
}

GrownupZoneEvents::SupportRequest ContactSupportView::Request() const {
    return {Typed(name), Typed(email), reason->Value(), Typed(message)};
}
bool ContactSupportView::CanBeSent() const {
    const auto request = Request();
    const auto& [from, address, about, text] = request;
    const bool isUnderWay = std::ranges::count(unanswered, request) > 0;
    return !isUnderWay && !from.empty() && !address.empty() && !about.empty() && !text.empty();
}
std::string ContactSupportView::Problem() const { return ProblemOf(Typed(email)); }

// --- A class ---

void JoinCodeEntryView::SetVisualElements() {
    FormView::SetVisualElements();
    code = Field("JoinCodeTextField");
}

void JoinCodeEntryView::RegisterButtonCallbacks() {
    code->On<ValueChanged<std::string>>(*this, [this](auto& event) {
        if (event.now == shown) return;
        size_t caret = code->Caret();
        shown = Format(shown, event.now, caret);
        code->SetTextWithoutEvent(shown);
        code->Select(caret, caret);
    });
    FormView::RegisterButtonCallbacks();
}

void JoinCodeEntryView::SetData(const std::string& id) {
    if (std::exchange(childId, id) != id) Clear();
    BeginAnew();
}

void JoinCodeEntryView::Send() {
    sent = {childId, shown};
    GrownupZoneEvents::JoinCodeSubmitted(childId, shown);
}

void JoinCodeEntryView::ClearSent() {
    if (sent != std::pair(childId, shown)) return;
    Clear();
    CheckSaveButton();
}

void JoinCodeEntryView::Clear() {
    shown.clear();
    code->SetTextWithoutEvent("");
}

static constexpr size_t HalfOfCode = 4;

bool JoinCodeEntryView::CanBeSent() const { return shown.size() == 2 * HalfOfCode + 1; }

std::string JoinCodeEntryView::Format(const std::string& before, const std::string& after, size_t& caret) {
    auto plain = [](std::string text) {
        std::erase_if(text, [](char c) { return !std::isalnum(static_cast<unsigned char>(c)); });
        return text.substr(0, 2 * HalfOfCode);
    };
    const std::string typedBefore = plain(before);
    std::string typed = plain(after);
    size_t typedUpToCaret =
        plain(Language::FromCodePoints(Language::CodePoints(after).substr(0, caret))).size();
    const bool hasHyphen = after.find('-') != after.npos;
    // Whoever deletes the hyphen means the letter before it.
    if (caret == HalfOfCode && typed == typedBefore && before.size() > typed.size() && !hasHyphen)
        typed.erase(--typedUpToCaret, 1);
    // Half of the code gets its hyphen at once, but not again while somebody deletes.
    const bool isGrowing = typedBefore.size() < HalfOfCode || (typedBefore.size() == HalfOfCode && hasHyphen);
    const bool getsHyphen = typed.size() > HalfOfCode || (typed.size() == HalfOfCode && isGrowing);
    if (getsHyphen) typed.insert(HalfOfCode, "-");
    caret = typedUpToCaret + (getsHyphen && typedUpToCaret >= HalfOfCode);
    return typed;
}
