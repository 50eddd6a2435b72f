#include "app/base/ChildDataHelpers.h"
#include "app/media/TextboxData.h"

// InsertChildData has its own file because the content build compiles TextboxData.cpp without the app.
TextboxData TextboxData::InsertChildData(const std::string& childName, const std::string& childGender) const {
    TextboxData personal = *this;
    std::string precedingText; // shows whether the next run starts a sentence, which needs a capital letter
    for (auto& line : personal.Lines)
        for (auto& run : line) {
            run.Text = ChildDataHelpers::InsertChildData(run.Text, childName, childGender, /*pageTexts*/ {},
                                                         precedingText);
            precedingText += run.Text + " ";
        }
    return personal;
}
