#include "app/curriculum/ActivityDataTracingAndWriting.h"

#include "app/curriculum/PageFields.h"

ACTIVITY(ActivityDataTracingAndWriting)

void ActivityDataTracingAndWriting::Read(Archive& archive) {
    ActivityDataLetters::Read(archive);
    // The page shows the grown-up's prompt in its own text box instead of in the bar.
    instructionsText = std::exchange(grownupInstructionsData.grownupPrompt, "");
    tracingGrownupPrompt = ReadText(archive, "trace");
    tracingHintPrompt = ReadText(archive, "traceHint");
    writingGrownupPrompt = ReadText(archive, "write");
    writingHintPrompt = ReadText(archive, "writeHint");
}
