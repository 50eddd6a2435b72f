// SheetGround: the background behind a sheet. Tapping it presses the sheet's Escape button, usually its X. A
// thumb resting on it does nothing.
//
//     <Element name="Packs">
//         <SheetGround class="packs__skrim"/>
//         <Element class="card"> … <Button name="CloseButton" tapKey="Escape"/> </Element>
//     </Element>
#pragma once

#include "engine/ui/Element.h"

class SheetGround : public Element {
public:
    SheetGround();
};
