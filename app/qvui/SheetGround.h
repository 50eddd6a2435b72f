// SheetGround: the page behind a sheet. A tap there presses the sheet's button for Escape, its X as a rule; a
// thumb that rests there does nothing.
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
