#include "app/grownups/FormView.h"

#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/KeyboardHandler.h"
#include "app/qvui/events/GrownupZoneEvents.h"
#include "engine/device/Language.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"

// A phone in landscape has no room for a title above its keyboard.
static constexpr float MinHeightWithTitle = 260; // in points
static constexpr const char* WithoutTitleClass = "gz--low";

void FormView::SetVisualElements() { saveButton = TopElement->Q<Button>("Save"); }

void FormView::RegisterButtonCallbacks() {
    saveButton->Clicked.Add(*this, [this] {
        const std::string problem = Problem();
        if (!problem.empty()) return GrownupZoneEvents::FormValidationFailed(problem);
        SetAwaitingAnswer(true);
        Send();
    });
    TopElement->On<ValueChanged<std::string>>(*this, [this](auto&) { UpdateSaveButton(); });
    TopElement->On<FocusIn>(*this, [this](FocusIn&) {
        FollowKeyboard();
        ScrollToFocusedField();
    });
    TopElement->On<FocusOut>(*this, [this](FocusOut&) { StopFollowingKeyboard(); });
    TopElement->Q<ScrollView>()->Viewport()->On<GeometryChanged>(*this,
                                                                 [this](auto&) { ScrollToFocusedField(); });
}

Ref<TextField> FormView::Field(const char* name) const { return TopElement->Q<TextField>(name); }
std::string FormView::TrimmedText(const Ref<TextField>& field) { return Language::Trim(field->Text()); }

Held<ChoiceView> FormView::Choice(const char* field, std::vector<std::string> choices,
                                  std::string placeholder) const {
    return Make<ChoiceView>(TopElement->Q(field), std::move(choices), std::move(placeholder));
}

void FormView::SetAwaitingAnswer(bool on) {
    isAwaitingAnswer = on;
    TopElement->Q<ScrollView>()->SetEnabled(!on);
    ButtonExtensions::SetWaiting(saveButton, on);
    UpdateSaveButton();
}

void FormView::UpdateSaveButton() { saveButton->SetEnabled(!isAwaitingAnswer && CanBeSent()); }

// Adjusts the page in every frame, since the keyboard slides up and can change its height later.
void FormView::FollowKeyboard() {
    keyboardTracking.Cancel();
    keyboardTracking = TopElement->ScheduleEvery(*this, 0, [this] { KeepAboveKeyboard(); });
}

void FormView::StopFollowingKeyboard() {
    keyboardTracking.Cancel();
    TopElement->Style().paddingBottom.Unset();
    TopElement->RemoveClass(WithoutTitleClass);
}

void FormView::KeepAboveKeyboard() {
    const auto panel = TopElement->GetPanel();
    const Rect pageBox = TopElement->PanelBox();
    const float heightBelowPage = panel->Size().y - pageBox.Bottom();
    const float coveredHeight = std::max(0.f, KeyboardHandler::KeyboardHeight(panel) - heightBelowPage);
    const bool hasRoomForTitle = pageBox.height - coveredHeight >= MinHeightWithTitle;
    TopElement->Style().paddingBottom = coveredHeight;
    TopElement->SetClass(WithoutTitleClass, coveredHeight > 0 && !hasRoomForTitle);
}

void FormView::ScrollToFocusedField() {
    const auto panel = TopElement->GetPanel();
    const auto field = panel ? panel->Focused() : nullptr;
    if (!field || !field->IsInside(TopElement)) return;
    const auto scroll = TopElement->Q<ScrollView>();
    const Rect fieldBox = field->PanelBox(), visibleBox = scroll->Viewport()->PanelBox();
    const float hiddenBelow = std::max(0.f, fieldBox.Bottom() - visibleBox.Bottom());
    const float distanceToTop = fieldBox.y - visibleBox.y; // negative if the field starts above the view
    // Scrolls down until the field's bottom shows, but never past its top. If the field starts above the
    // view, scrolls up to its top.
    const float distance = std::min(hiddenBelow, distanceToTop);
    scroll->SetOffset(scroll->Offset() + Vector2{0, distance});
}
