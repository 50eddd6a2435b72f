// MapLessonOpener: opens a tapped stone's lesson, after its card and, if needed, the grown-ups' gate. Guides
// for grown-ups are lessons too.
#pragma once

#include "engine/scene/Script.h"

class MapMusicManager;
enum class GrownupGuideAnalyticsLocation : int32_t;
enum class StoneState : int32_t;

class MapLessonOpener : public Script {
public:
    void Fields(Archive& archive) override;

    static void OpenGrownupGuides(bool showGrownupGate, GrownupGuideAnalyticsLocation location);

private:
    static constexpr float MusicFadeOutDuration = 0.5f;

    void Started() override;
    // Takes the lesson's index, its number and, for analytics, a word such as "available".
    void OnStoneClicked(int placementIndex, StoneState state, int humanReadableIndex,
                        const std::string& availability);
    void LessonRequested(int lessonIndex, bool isPreview); // shows the gate if needed, then loads the lesson
    void LoadLesson(int lessonIndex, bool isPreview);

    Ref<MapMusicManager> mapMusicManager;
};
