#include "older/lessons/LessonTaskKinds.h"

#include "app/curriculum/ReadType.h"

DATA_ASSET(LessonTaskKinds)

void LessonTaskKind::Fields(Archive& archive) {
    ReadType(archive, type);
    archive("name", name);
    archive("about", description);
    EACH_FIELD(archive, color, picture);
    archive("voice", spokenName);
}

const LessonTaskKind& LessonTaskKinds::Of(LessonTaskType type) {
    static const LessonTaskKind unknown;
    const auto& all = Resources::Load<LessonTaskKinds>("UI/Lessons/Task Kinds")->kinds;
    const auto kind = std::ranges::find(all, type, &LessonTaskKind::type);
    return kind == all.end() ? unknown : *kind;
}
