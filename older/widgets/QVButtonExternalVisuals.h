// QVButtonExternalVisuals: a QVButton with separate images for its background, border and shadow.
#pragma once

#include "older/widgets/QVButton.h"

class QVButtonExternalVisuals : public QVButton {
public:
    void SetButtonEnabled() override;
    void SetButtonDisabled() override;
    void SetButtonSelected() override;
    void SetButtonDeselected() override;

    void Fields(Archive& archive) override;

private:
    struct Look {
        Color background, border, shadow;
    };
    void Show(const Look& look);

    Ref<CanvasImage> buttonBackground, buttonBorder, buttonShadow;
    static constexpr Color Ink{34 / 255.f, 23 / 255.f, 80 / 255.f, 1}, Nothing{1, 1, 1, 0};
    Look active{Color::White(), Ink, {Ink.r, Ink.g, Ink.b, 0.1f}};
    Look normal{{80 / 255.f, 49 / 255.f, 245 / 255.f, 25 / 255.f}, Nothing, Nothing};
    Look disabled{{80 / 255.f, 49 / 255.f, 245 / 255.f, 8 / 255.f}, Nothing, Nothing};
};
