// OnboardingPage: fills in the texts and pictures on pages for grown-ups.
#pragma once

#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

struct OnboardingPage {
    const Element& page;

    void SetText(const char* label, const std::string& text) const { page.Q<Label>(label)->SetText(text); }
    void SetPicture(const char* element, const std::string& path) const {
        page.Q(element)->Style().backgroundImage = path.empty() ? nullptr : Resources::Load<Picture>(path);
    }
};
