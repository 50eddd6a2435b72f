// Page: one page of an older book.
#pragma once

#include "older/books/PageTemplateMapSO.h"

struct Page {
    PageType Type = PageType::Blank;
    std::string GrownupText;  // above the child's text
    std::string RawChildText; // marked up for GraphemeTextData, with "/" between its lines
    std::string illustration; // the picture's path
    Color PageColor{0.24f, 1, 1, 1};
    std::string grownupScript, grownupHint, sliderTooltipText; // shown by FullscreenBookModal
};
