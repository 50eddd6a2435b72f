#include "app/curriculum/ActivityDataVideo.h"

ACTIVITY(ActivityDataVideo)

void ActivityDataVideo::Read(Archive& archive) {
    ActivityData::Read(archive);
    archive("video", videoNameKey);
    if (videoNameKey == VideoNameKey::None) archive.Report("there is no video");
    thumbnail = "Videos/Thumbnails/" + EnumName(videoNameKey);
    archive("speed", videoSpeedModifier);
}
