// TextFieldExtensions: a cursor that blinks, to say that here is the place to type.
#pragma once

#include "engine/ui/TextField.h"

struct TextFieldExtensions {
    // Until the condition holds, or the step that it gives is paused.
    static ScheduledStep EnableCursorBlinkingAnimation(const Ref<TextField>& textField,
                                                       std::function<bool()> stopCondition = {}) {
        auto blink = [textField] {
            const char* hidden = TextField::TransparentCursorClass;
            textField->SetClass(hidden, !textField->HasClass(hidden));
        };
        return textField->ScheduleEvery(*textField, 500, blink, std::move(stopCondition));
    }
};
