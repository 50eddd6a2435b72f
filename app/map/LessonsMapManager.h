// LessonsMapManager: the world of the map. It builds the stones, who has been earned and the way the map
// opens, and leads from a tapped stone into its lesson.
#pragma once

#include "app/map/LessonStone.h"
#include "app/map/LessonsMapMiddleware.h"
#include "app/map/MapLandscape.h"

class IntroVideoManager;
class MapCameraManager;
class MapInputManager;
class MapMusicManager;
class RewardsFlowManager;
class SignpostManager;
class TappableLetterCharacter;
enum class GrownupGuideAnalyticsLocation : int32_t;
enum class MapTab : int32_t;
enum class SideBarButtonType : int32_t;

class LessonsMapManager : public Script {
public:
    void BuildFullMap(FullMapInfo info);
    void Reload();
    // None for what has no place or template.
    const RewardsData* GetCharacterData(int index) { return PlaceOf(characterData, index, "Character"); }
    const RewardsData* GetLetterData(int index) { return PlaceOf(letterData, index, "Letter"); }

    const Messages& Handlers() const override;
    void SuggestedTaskBookReadMsg(int bookIndex);
    void Fields(Archive& archive) override;

private:
    static constexpr float FogOfWarOffset = 45, MusicFadeOutDuration = 0.5f, LessonOneCameraOffsetX = -0.5f,
                           LessonOneZoom = 0.85f;
    static constexpr double LongestWaitForGuides = 3000; // in milliseconds

    void Started() override { Begin().Forget(); }
    void Frame() override;
    Task<> Begin();
    void Subscribe();
    void WelcomeNewFamily();

    // Building
    void FindPlaces();
    const RewardsData* PlaceOf(const std::map<int, RewardsData>& places, int index, const char* kind) const;
    void BuildStones(std::vector<StonePlacementInfo> stones);
    void OpenAsAsked(const std::vector<StonePlacementInfo>& stones);
    void CenterCameraAndSetMaxY(float y);
    float GetBestRewardsCameraPosY() const;
    void AddFriends(const char* kind, const std::vector<CharacterPlacementInfo>& infos,
                    const std::map<int, RewardsData>& places, const std::string& prefix,
                    std::map<int, Ref<Object>>& built);
    void ShowLessonOneSpotlight();
    void DismissPrereaderOverlay();
    void ShowPin();

    // Fog over the lessons that are far ahead
    bool ShouldAddFogOfWar() const { return curIndex < firstLessonWithoutFogOfWar; }
    void AddFogOfWar();
    void RequestFogOfWarDismissal();
    void DismissFogOfWar(bool showToaster);
    void BringBackFogOfWar();

    // From a stone into its lesson
    void OnStoneClicked(int placementIndex, StoneState state, int humanReadableIndex,
                        const std::string& availability);
    void LessonRequested(int lessonIndex, bool isPreview);
    void LoadRequestedLesson();
    void OnGrownupGuideButtonClicked(bool showGrownupGate, GrownupGuideAnalyticsLocation location);

    // After a sequence
    void OnRewardsComplete();
    void CheckForReviewRequest();
    void HandleClosedLessonSurvey();
    void ResetInputManagerMasks();
    void FlushDeferredReload();
    void ListenForUserUpdated();

    static void PlaySuggestedGame(const std::string& game);
    static void OpenPrintables(const std::string& game);

    void OnTabPressed(MapTab tab);
    void OnPushSidebarButton(SideBarButtonType button);

    Ref<LessonsMapMiddleware> middleware;
    Ref<Object> mapParent, buttonParent, lessonOneSpotlight;
    Ref<MapLandscape> landscape;
    Ref<PathManager> pathManager;
    Ref<MapCameraManager> cameraManager;
    Ref<RewardsFlowManager> rewardsFlowManager;
    Ref<MapInputManager> inputManager;
    Ref<MapMusicManager> mapMusicManager;
    Ref<SignpostManager> signpostManager;
    Ref<IntroVideoManager> introVideoManager;
    Asset<ObjectTemplate> stonePrefab, fogOfWarPrefab;
    Sprite grownupGateFogOfWarSprite;
    int firstLessonWithoutFogOfWar = 0;

    std::map<int, RewardsData> characterData, letterData; // by id
    LessonMapInitialState initialState = LessonMapInitialState::Default;
    int prevIndex = -1, curIndex = 0, requestedLessonPlacementIndex = 0;
    std::vector<RewardsGiftboxInfo> rewardsData;
    std::vector<RewardsGrownupGuideCardInfo> rewardsGrownupGuideCardData;
    std::vector<Ref<LessonStone>> allStones;
    Ref<LessonStone> prevStone, curStone;
    std::map<int, Ref<Object>> allCharacters, allLetters;
    Ref<Object> fogOfWar;
    bool shouldHaveCharacterWaveOnSidebarButton = false, isPreviewModeActive = false;
    bool isSequenceActive = false, hasDeferredReload = false; // gifts with the survey, or a jump
    bool waitsForTomorrow = false; // the next lesson
    HandlerId userUpdated = 0, introVideoComplete = 0, surveyClosed = 0;
};
