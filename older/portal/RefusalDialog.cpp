#include "older/portal/RefusalDialog.h"

#include "app/user/QvApiManager.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"

DialogDataModel RefusalDialog(const QvWebResponse& response, const std::string& title) {
    if (response.Status == QvResponseStatus::ConnectionOrServerError)
        return DialogDataModel::NoNetworkConnection();
    std::string reasons;
    for (auto& reason : response.Errors.GetAllErrorMessages())
        reasons += (reasons.empty() ? "" : "<br>") + Literal(reason);
    const auto onClosed = [mustLogOut = response.Errors.logout] {
        if (mustLogOut) Users().Logout();
    };
    return {.Character = DialogCharacter::Dad,
            .Title = title,
            .MessageText = reasons.empty()
                               ? "We're not sure what went wrong. Please try again later. Contact "
                                 "support@quorvel.com if the issue persists."
                               : reasons,
            .FirstButtonText = "OK",
            .FirstButtonPressedHandler = onClosed,
            .ShouldCloseAfterResponse = true,
            .CloseButtonPressedHandler = onClosed};
}
