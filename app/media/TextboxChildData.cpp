#include "app/base/ChildDataHelpers.h"
#include "app/media/TextboxData.h"

// Apart from the rest, which the content build uses without the app.
TextboxData TextboxData::InsertChildData(const std::string& childName, const std::string& childGender) const {
    TextboxData personal = *this;
    for (auto& line : personal.Lines)
        for (auto& run : line) {
            run.Text = ChildDataHelpers::InsertChildNameLegacy(run.Text, childName);
            run.Text = ChildDataHelpers::InsertChildObjectPronounLegacy(run.Text, childGender);
            run.Text = ChildDataHelpers::InsertChildSubjectPronounLegacy(run.Text, childGender);
        }
    return personal;
}
