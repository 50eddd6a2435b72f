// ProgressBarCandySpawner: a jar with a small piñata sitting on it. The candy it eats collects in the jar.
#pragma once

#include "app/games/word_pinata/Pinata.h"

class ProgressBarCandySpawner : public Script, public PointerHandler {
public:
    void SetHeadColor(PinataColor color);
    void SpawnCandy(int count); // spread over a second
    void RemoveRecentObjects(); // makes the topmost pieces jump out of the jar
    void ResetProgressBar();

    void PinataHeadTapped();
    void PinataHeadError();
    void PinataHeadPulse();

    float Width() const;
    float GetSafeAreaOffsetX() const; // the width of a notch on the right, in world units
    Ref<Object> VacuumDestination() const { return vacuumDestination; }
    Color RandomColor() const; // for a piece of candy

    void Fields(Archive& archive) override;

private:
    void PointerDown(const WorldPointer&) override { PinataHeadTapped(); }
    Routine AnimateSpawnCandy(int count);
    void SpawnRandomTemplate();
    Routine SettleCheck(Ref<Object> candy);
    void ShakeProgressBar();
    void ThrowOut(const Ref<Object>& candy);

    std::vector<Asset<ObjectTemplate>> templateList;
    std::vector<Color> candyColors;
    Ref<Figure> head;
    Ref<Object> jar, spawnPoint, spawnContainer, vacuumDestination;
    Asset<ObjectTemplate> candyLoseParticles;

    std::vector<Ref<Object>> spawnedObjects;
};
