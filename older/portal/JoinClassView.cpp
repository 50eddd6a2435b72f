#include "older/portal/JoinClassView.h"

#include "app/grownups/AboutChild.h"
#include "app/qvui/DialogDataModel.h"
#include "app/qvui/events/GrownupZoneEvents.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/user/AccountChanges.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"
#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"
#include "older/events/GrownupPortalEvents.h"

void JoinClassView::RegisterButtonCallbacks() {
    GrownupZoneEvents::JoinCodeSubmitted.Add(
        *this, [this](const auto& id, const auto& code) { Join(id, code).Forget(); });
    JoinCodeEntryView::RegisterButtonCallbacks();
}

void JoinClassView::SetData(const ChildModel& child) {
    EnableSaveButton(); // otherwise, a code that's still being checked would stay in the field
    JoinCodeEntryView::SetData(child.childsId);
    AboutChild::Fill(TopElement, child);
    for (const char* face : {"AvatarImage", "AvatarIcon"})
        TopElement->Q(face)->Style().backgroundImage = child.GetAvatar();
    TopElement->Q("JoinedClass")->SetDisplayed(false);
}

static DialogDataModel Refusal(const QvApiOutcome& response) {
    if (response.status == ResponseStatus::ConnectionError) return DialogDataModel::NoNetworkConnection();
    const bool hasReason = !response.errors.empty() && !response.errors.front().message.empty();
    return {.Title = "Oops!",
            .MessageText = hasReason
                               ? Literal(response.errors.front().message)
                               : "We had a bit of an issue connecting to save your data. Please try again.",
            .FirstButtonText = "Continue",
            .ShouldCloseAfterResponse = true};
}

// When the answer arrives, the page may have been closed, or opened for another child. The turn is over then,
// and only dialogs and events report the outcome.
Task<> JoinClassView::Join(std::string id, std::string code) {
    const int turn = NextTurn();
    const auto response = co_await AccountChanges::JoinClass(id, code);
    if (!response.Successful()) {
        LessonMapEvents::OpeningDialog(Refusal(response));
        if (IsTurnOver(turn)) co_return;
        if (response.HasErrors())
            HandleRefusal();
        else
            EnableSaveButton();
        co_return;
    }
    const std::string teacher = response.data->teacher.Name();
    if (const auto child = Users().GetChildById(id); child && !IsTurnOver(turn)) {
        const std::string whose = teacher.empty() ? "the" : teacher + "’s"; // as in "the class"
        AboutChild::Fill(TopElement, *child, {{"teachernames", whose}});
        TopElement->Q("JoinedClass")->SetDisplayed(true);
    }
    GrownupPortalEvents::ClassJoinCodeSuccess(id, response.data->joinCode, teacher);
}
