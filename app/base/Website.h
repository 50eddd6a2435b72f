// Website: all the web addresses that grown-ups can open from the app.
#pragma once

#include "app/base/BuildInfo.h"

struct Website {
    static constexpr const char *Home = "https://www.quorvel.com", *Terms = "https://www.quorvel.com/terms/",
                                *Privacy = "https://www.quorvel.com/privacy/",
                                *Update = "https://www.quorvel.com/update";

    static constexpr const char *Faqs = "https://support.quorvel.com/en",
                                *Support = "https://www.quorvel.com/support/",
                                *SupportMail = "mailto:support@quorvel.com",
                                *BugReport = "https://www.quorvel.com/report-a-bug";

    static constexpr const char *PhysicalBooks = "https://www.quorvel.com/books",
                                *Scope = "https://www.quorvel.com/uploads/parent_scope_and_sequence.pdf",
                                *Efficacy = "https://www.quorvel.com/efficacy-research.pdf";

    static constexpr const char *ForTeachers = "https://www.quorvel.com/teachers",
                                *TeacherClasses = "https://teachers.quorvel.com/teacher",
                                *TeacherAccount = "https://teachers.quorvel.com/teacher/dashboard";

    static const char* AccountDeletion() {
        return BuildInfo::IsDevelopmentBuild() ? "https://dev.quorvel.com/account-deletion-request"
                                               : "https://www.quorvel.com/account-deletion-request";
    }
};
