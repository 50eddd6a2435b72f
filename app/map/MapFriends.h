// MapFriends: the letters and characters that a child has earned. Each one lives near the lesson that
// unlocked it.
#pragma once

#include "app/map/MapInfo.h"
#include "engine/scene/Script.h"

class MapLandscape;

struct RewardsData { // where a letter or character lives, and which prefab shows it
    Ref<Object> location;
    std::string prefabName;
};

class MapFriends : public Script {
public:
    void FindSpots();                    // has to come before Build
    void Build(const FullMapInfo& info); // replaces the current friends
    void MakeRoomForPin(Vector2 stone);  // moves friends out from behind the pin on this stone
    void WaveFromNearest(float height);  // makes the nearest letter wave

    // Null for characters that have no place on the map.
    const RewardsData* GetCharacterData(int id) const { return characters.SpotOf(id); }
    const RewardsData* GetLetterData(int id) const { return letters.SpotOf(id); }

    void Fields(Archive& archive) override;

private:
    struct Group {
        const char *kind, *prefabPrefix;
        std::map<int, RewardsData> spots = {};
        std::map<int, Ref<Object>> objects = {};

        const RewardsData* SpotOf(int id) const;
        void Build(const std::vector<CharacterPlacementInfo>& infos);
        void Reveal(int id); // when the friend's card has flown to its spot
        void MakeRoomForPin(Vector2 stone);
    };

    void Started() override;

    Ref<MapLandscape> landscape;
    Group letters{"letter", "Prefabs/Letters/"}, characters{"character", "Prefabs/"};
};
