// TextFieldExtensions: a blinking cursor that shows where to type.
#pragma once

#include "engine/ui/TextField.h"

struct TextFieldExtensions {
    // The cursor blinks until the condition is true or the returned step is paused.
    static ScheduledStep EnableCursorBlinkingAnimation(const Ref<TextField>& textField,
                                                       std::function<bool()> stopCondition = {}) {
        auto blink = [textField] {
            const char* hidden = TextField::TransparentCursorClass;
            textField->SetClass(hidden, !textField->HasClass(hidden));
        };
        return textField->ScheduleEvery(*textField, 500, blink, std::move(stopCondition));
    }
};
