#include "app/base/ChildDataHelpers.h"
#include "app/media/TextboxData.h"

// This has its own file because the content build compiles TextboxData.cpp without the app.
TextboxData TextboxData::InsertChildData(const std::string& childName, const std::string& childGender) const {
    TextboxData personal = *this;
    std::string precedingText;
    for (auto& line : personal.Lines)
        for (auto& run : line) {
            run.Text = ChildDataHelpers::InsertChildData(run.Text, childName, childGender, {}, precedingText);
            precedingText += run.Text + " ";
        }
    return personal;
}
