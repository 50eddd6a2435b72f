// ActivityDataTracingAndWriting: letters to trace and then write.
#pragma once

#include "app/curriculum/ActivityDataLetters.h"

struct ActivityDataTracingAndWriting : ActivityDataLetters {
    std::string instructionsText, tracingGrownupPrompt, tracingHintPrompt, writingGrownupPrompt,
        writingHintPrompt;

    ActivityDataTracingAndWriting() : ActivityDataLetters(ActivityType::TracingAndWriting) {}
    void Read(Archive& archive) override;
};
