#include "app/qvui/SheetGround.h"

#include "engine/ui/Button.h"
#include "engine/ui/LayoutTemplate.h"

CONTROL(SheetGround)

SheetGround::SheetGround() {
    On<Click>({}, [this](Click& event) {
        if (!event.IsBrief()) return; // a thumb was resting beside the sheet
        // Closes the sheet the way the Escape key does.
        for (auto& button : Parent()->QAll<Button>())
            if (button->tapKey == "Escape" && button->IsEnabledInTree()) return button->Clicked();
    });
}
