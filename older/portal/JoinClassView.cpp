#include "older/portal/JoinClassView.h"

#include "app/grownups/AboutChild.h"
#include "app/qvui/DialogDataModel.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/user/AccountChanges.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"
#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"

void JoinClassView::SetData(const ChildModel& child) {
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

// The page may have been left by the time of the answer, or be there for another child.
Task<> JoinClassView::Join() {
    const int turn = NextTurn();
    const std::string id = childId;
    const auto place = co_await AccountChanges::JoinClass(id, shown);
    if (!place.Successful()) {
        LessonMapEvents::OpeningDialog(Refusal(place));
        if (IsOver(turn)) co_return;
        if (place.HasErrors()) Clear();
        co_return TakeFailure(place.HasErrors());
    }
    const std::string teacher = place.data->teacher.Name();
    if (const auto child = Users().GetChildById(id); child && !IsOver(turn)) {
        AboutChild::Fill(TopElement, *child, {{"teachernames", teacher.empty() ? "the" : teacher + "’s"}});
        TopElement->Q("JoinedClass")->SetDisplayed(true);
    }
    Joined(place.data->joinCode, teacher);
}
