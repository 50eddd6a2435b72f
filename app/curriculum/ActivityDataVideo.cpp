#include "app/curriculum/ActivityDataVideo.h"

ACTIVITY(ActivityDataVideo)

void ActivityDataVideo::Read(Archive& archive) {
    ActivityData::Read(archive);
    archive("video", videoNameKey);
    thumbnail = "Videos/Thumbnails/" + EnumName(videoNameKey);
    archive("speed", videoSpeedModifier);
}
