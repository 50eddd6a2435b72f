#include "app/base/ChildDataHelpers.h"
#include "app/media/TextboxData.h"

// Apart from the rest, which the content build uses without the app.
TextboxData TextboxData::InsertChildData(const std::string& childName, const std::string& childGender) const {
    TextboxData personal = *this;
    std::string before;
    for (auto& line : personal.Lines)
        for (auto& run : line) {
            run.Text = ChildDataHelpers::InsertChildData(run.Text, childName, childGender, {}, before);
            before += run.Text + " ";
        }
    return personal;
}
