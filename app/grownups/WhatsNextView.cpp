#include "app/grownups/WhatsNextView.h"

#include "app/grownups/WhatsNextContentProvider.h"
#include "app/qvui/events/GrownupZoneEvents.h"
#include "app/user/UserManager.h"
#include "engine/device/Language.h"
#include "engine/draw/Markup.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

void WhatsNextView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("ReadMore")->Clicked.Add(*this, [this] {
        isExpanded = !isExpanded;
        ShowBody();
    });
    TopElement->Q<Button>("AssessmentRow")->Clicked.Add(*this, [this] {
        GrownupZoneEvents::PlacementAssessmentTapped(childId);
    });
}

void WhatsNextView::SetData(const ChildModel& child) {
    const WhatsNextResult next =
        WhatsNextContentProvider::GetContent(child.CurrentLessonIndex(), child.childsName, child.childsGender)
            .value_or(WhatsNextResult());
    childId = child.childsId;
    body = next.Body;
    isExpanded = false;
    TopElement->Q("WhatsNext")->SetDisplayed(!next.Title.empty());
    TopElement->Q<Label>("WhatsNextTitle")->SetText(next.Title);
    TopElement->Q("Assessment")->SetDisplayed(Users().IsPlacementAssessmentAvailable(childId));
    ShowBody();
}

void WhatsNextView::ShowBody() {
    const bool isLong = NeedsTruncation(body);
    TopElement->Q<Label>("WhatsNextBody")->SetText(isLong && !isExpanded ? TruncateText(body) : body);
    TopElement->Q<Label>("ReadMoreLabel")->SetText(isExpanded ? "Read less" : "Read more");
    TopElement->Q("ReadMore")->SetDisplayed(isLong);
}

static std::u32string WithoutTags(const std::string& text) {
    std::u32string visibleText;
    for (const TextRun& run : ParseMarkup(text)) visibleText += Language::CodePoints(run.text);
    return visibleText;
}

bool WhatsNextView::NeedsTruncation(const std::string& text) {
    return WithoutTags(text).size() > BodyTruncateLength;
}

// Ends before a space, and leaves out a full stop, since "..." follows.
static size_t TruncatedLength(std::u32string text) {
    text = text.substr(0, WhatsNextView::BodyTruncateLength);
    const size_t lastSpace = text.rfind(U' ');
    if (lastSpace != text.npos && lastSpace > 0) text.resize(lastSpace);
    while (!text.empty() && (Language::IsBlank(text.back()) || text.back() == U'.')) text.pop_back();
    return text.size();
}

std::string WhatsNextView::TruncateText(const std::string& text) {
    size_t remainingLength = TruncatedLength(WithoutTags(text));
    std::string truncated;
    for (const TextRun& run : ParseMarkup(text)) {
        const std::u32string characters = Language::CodePoints(run.text).substr(0, remainingLength);
        if (characters.empty()) continue;
        remainingLength -= characters.size();
        const std::string part = Literal(Language::FromCodePoints(characters));
        truncated += run.look.bold ? "<b>" + part + "</b>" : part;
    }
    return truncated + "...";
}
