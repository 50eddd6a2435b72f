#include "app/curriculum/ActivityDataTracingAndWriting.h"

#include "app/curriculum/PageFields.h"

ACTIVITY(ActivityDataTracingAndWriting)

void ActivityDataTracingAndWriting::Read(Archive& archive) {
    ActivityDataLetters::Read(archive);
    // The page shows what the grown-up says in a text box of its own, not in the bar.
    instructionsText = std::exchange(grownupInstructionsData.grownupPrompt, "");
    tracingGrownupPrompt = ReadText(archive, "trace");
    tracingHintPrompt = ReadText(archive, "traceHint");
    writingGrownupPrompt = ReadText(archive, "write");
    writingHintPrompt = ReadText(archive, "writeHint");
}
