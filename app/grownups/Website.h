// Website: addresses that grown-ups open from the app.
#pragma once

#include "app/base/BuildInfo.h"

struct Website {
    static constexpr const char *Home = "https://www.quorvel.com", *Terms = "https://www.quorvel.com/terms/",
                                *Privacy = "https://www.quorvel.com/privacy/",
                                *PhysicalBooks = "https://www.quorvel.com/books",
                                *BugReport = "https://www.quorvel.com/report-a-bug",
                                *SupportMail = "mailto:support@quorvel.com";
    static const char* AccountDeletion() {
        return BuildInfo::IsDevelopmentBuild() ? "https://dev.quorvel.com/account-deletion-request"
                                               : "https://www.quorvel.com/account-deletion-request";
    }
};
