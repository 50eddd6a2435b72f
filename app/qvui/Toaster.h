// Toaster: one short message at the upper edge of a page. The next one takes its place, but those that nobody
// could read yet wait, and come one after the other.
//
//     <Template name="Toaster" class="fullscreen" layout="Layouts/Components/Toaster"/>
//
//     toaster = Make<Toaster>(page->Q("Toaster"));
//     toaster->Show({.Message = "Saved"});
#pragma once

#include "app/qvui/ToasterDataModel.h"
#include "app/qvui/UIView.h"

#include <deque>

class Toaster : public UIView {
public:
    explicit Toaster(Held<Element> topElement) : UIView(std::move(topElement)) {}

    void Show(ToasterDataModel model);
    void Hide() override;
    void Dismiss(); // without a word to whoever waits for its end
    void DismissIfOutdated();

    // Where pages can lie over the messages, this tells whether none does.
    std::function<bool()> CanBeRead = [] { return true; };

protected:
    void SetVisualElements() override { toast = TopElement->Q({}, "toaster"); }
    void RegisterButtonCallbacks() override;

private:
    using UIView::Show; // there is nothing to show without a message
    void Present(const ToasterDataModel& model);
    Task<> HideLater();
    Task<> PresentWaiting();

    Ref<Element> toast;
    std::function<void()> onClosed;
    std::function<bool()> isOutdated;
    bool leavesByItself = false; // the message on show
    std::deque<ToasterDataModel> waiting;
};
