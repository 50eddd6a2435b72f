// Toaster: shows one short message at a time at the top of a page. A new message replaces the old one.
//
//     <Template name="Toaster" class="fullscreen" layout="Layouts/Components/Toaster"/>
//
//     toaster = Make<Toaster>(page->Q("Toaster"));
//     toaster->Show({.Message = "Saved"});
#pragma once

#include "app/qvui/ToasterDataModel.h"
#include "app/qvui/UIView.h"

class Toaster : public UIView {
public:
    explicit Toaster(Held<Element> topElement) : UIView(std::move(topElement)) {}

    void Show(ToasterDataModel model);
    void Hide() override;
    void Dismiss(); // without calling OnClosedCallback

protected:
    void SetVisualElements() override { toast = TopElement->Q({}, "toaster"); }
    void RegisterButtonCallbacks() override;

private:
    static constexpr double TimeoutInMilliseconds = 5000;

    using UIView::Show; // private, since there's nothing to show without a message
    Task<> HideLater(int turn);

    Ref<Element> toast;
    std::function<void()> onClosed;
};
