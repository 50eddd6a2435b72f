// ProgressBarCandySpawner: the jar on which a small piñata sits and eats. What it has eaten lies in the jar.
#pragma once

#include "app/games/word_pinata/Pinata.h"

class ProgressBarCandySpawner : public Script, public PointerHandler {
public:
    void SetHeadColor(PinataColor color);
    void SpawnCandy(int count); // within a second
    void RemoveRecentObjects(); // the uppermost ones jump out of the jar
    void ResetProgressBar();

    void PinataHeadTapped();
    void PinataHeadError();
    void PinataHeadPulse();

    float Width() const;
    float GetSafeAreaOffsetX() const; // what a notch takes on its side, in the world
    Ref<Object> VacuumDestination() const { return vacuumDestination; }
    Color RandomColor() const; // of candy

    void Fields(Archive& archive) override;

private:
    void PointerDown(const WorldPointer&) override { PinataHeadTapped(); }
    Routine AnimateSpawnCandy(int count);
    void SpawnRandomTemplate();
    Routine SettleCheck(Ref<Object> candy);
    void ShakeProgressBar();
    void Lose(const Ref<Object>& candy);

    std::vector<Asset<ObjectTemplate>> templateList;
    std::vector<Color> candyColors;
    Ref<Figure> head;
    Ref<Object> jar, spawnPoint, spawnContainer, vacuumDestination;
    Asset<ObjectTemplate> candyLoseParticles;

    std::vector<Ref<Object>> spawnedObjects;
};
