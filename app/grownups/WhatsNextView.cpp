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
    const auto next = WhatsNextContentProvider::GetContent(child.CurrentLessonIndex(), child.childsName,
                                                           child.childsGender);
    childId = child.childsId;
    body = next ? next->Body : "";
    isExpanded = false;
    TopElement->Q("WhatsNext")->SetDisplayed(next && !next->Title.empty());
    TopElement->Q<Label>("WhatsNextTitle")->SetText(next ? next->Title : "");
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
    std::u32string letters;
    for (const TextRun& run : ParseMarkup(text)) letters += Language::CodePoints(run.text);
    return letters;
}

bool WhatsNextView::NeedsTruncation(const std::string& text) {
    return WithoutTags(text).size() > BodyTruncateLength;
}

std::string WhatsNextView::TruncateText(const std::string& text) {
    std::u32string seen = WithoutTags(text).substr(0, BodyTruncateLength);
    if (const size_t blank = seen.rfind(U' '); blank != seen.npos && blank > 0) seen.resize(blank);
    while (!seen.empty() && (Language::IsBlank(seen.back()) || seen.back() == U'.')) seen.pop_back();

    std::string cut;
    size_t left = seen.size();
    for (const TextRun& run : ParseMarkup(text)) {
        const std::u32string letters = Language::CodePoints(run.text).substr(0, left);
        left -= letters.size();
        const std::string part = Literal(Language::FromCodePoints(letters));
        cut += run.look.bold && !part.empty() ? "<b>" + part + "</b>" : part;
    }
    return cut + "...";
}
