// AllLessonsCompleteManager: the party over the map after the last lesson. The gifts' sequence waits for it.
#pragma once

#include "app/map_pages/AllLessonsCompleteView.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class SoundClip;

class AllLessonsCompleteManager : public Script {
public:
    Task<> PlayAllLessonsCompleteSequence(); // ends when someone closes the party
    const Asset<SoundClip>& AllLessonsCompleteMusic() const { return allLessonsCompleteMusic; }

    void Fields(Archive& archive) override;

private:
    void Created() override;

    Ref<Document> mainDocument;
    Asset<SoundClip> allLessonsCompleteMusic;
    Held<AllLessonsCompleteView> view;
};
