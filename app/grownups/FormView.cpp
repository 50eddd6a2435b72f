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
static constexpr float LowRoom = 260; // in points
static constexpr const char* LowClass = "gz--low";

void FormView::SetVisualElements() { saveButton = TopElement->Q<Button>("Save"); }

void FormView::RegisterButtonCallbacks() {
    saveButton->Clicked.Add(*this, [this] {
        if (const std::string problem = Problem(); !problem.empty())
            return GrownupZoneEvents::FormValidationFailed(problem);
        SetSent(true);
        Send();
    });
    TopElement->On<ValueChanged<std::string>>(*this, [this](auto&) { CheckSaveButton(); });
    TopElement->On<FocusIn>(*this, [this](FocusIn&) {
        following.Cancel();
        following = TopElement->ScheduleEvery(*this, 0, [this] { KeepAboveKeyboard(); });
        ShowFocused();
    });
    TopElement->On<FocusOut>(*this, [this](FocusOut&) {
        following.Cancel();
        TopElement->Style().paddingBottom.Unset();
        TopElement->RemoveClass(LowClass);
    });
    TopElement->Q<ScrollView>()->Viewport()->On<GeometryChanged>(*this, [this](auto&) { ShowFocused(); });
}

Ref<TextField> FormView::Field(const char* name) const { return TopElement->Q<TextField>(name); }
std::string FormView::Typed(const Ref<TextField>& field) { return Language::Trim(field->Text()); }

Held<ChoiceView> FormView::Choice(const char* field, std::vector<std::string> choices,
                                  std::string placeholder) const {
    return Make<ChoiceView>(TopElement->Q(field), std::move(choices), std::move(placeholder));
}

void FormView::SetSent(bool on) {
    isSent = on;
    TopElement->Q<ScrollView>()->SetEnabled(!on);
    ButtonExtensions::SetWaiting(saveButton, on);
    CheckSaveButton();
}

void FormView::CheckSaveButton() { saveButton->SetEnabled(!isSent && CanBeSent()); }

void FormView::KeepAboveKeyboard() {
    const auto panel = TopElement->GetPanel();
    const Rect box = TopElement->PanelBox();
    const float below = panel->Size().y - box.Bottom();
    const float covered = std::max(0.f, KeyboardHandler::KeyboardHeight(panel) - below);
    TopElement->Style().paddingBottom = covered;
    TopElement->SetClass(LowClass, covered > 0 && box.height - covered < LowRoom);
}

void FormView::ShowFocused() {
    const auto panel = TopElement->GetPanel();
    const auto field = panel ? panel->Focused() : nullptr;
    if (!field || !field->IsInside(TopElement)) return;
    const auto scroll = TopElement->Q<ScrollView>();
    const Rect box = field->PanelBox(), seen = scroll->Viewport()->PanelBox();
    const float hiddenBelow = std::max(0.f, box.Bottom() - seen.Bottom());
    scroll->SetOffset(scroll->Offset() + Vector2{0, std::min(hiddenBelow, box.y - seen.y)});
}
