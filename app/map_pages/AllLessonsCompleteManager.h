// AllLessonsCompleteManager: the party after the last lesson, over the map. The gifts' sequence awaits it.
#pragma once

#include "app/map_pages/AllLessonsCompleteView.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class SoundClip;

class AllLessonsCompleteManager : public Script {
public:
    Task<> PlayAllLessonsCompleteSequence(); // until somebody closes it
    const Asset<SoundClip>& AllLessonsCompleteMusic() const { return allLessonsCompleteMusic; }

    void Fields(Archive& archive) override;

private:
    void Created() override;

    Ref<Document> mainDocument;
    Asset<SoundClip> allLessonsCompleteMusic;
    Held<AllLessonsCompleteView> view;
};
