// GamesGridController: lays the cards of the older menu of games in rows of three columns. Which games lie
// where, and which one has a row for itself, depends on how far the child is.
#pragma once

#include "app/curriculum/LessonRewards.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/motion/Tween.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"

class GamesGridController : public Script {
public:
    struct GamePortalData {
        MinigameType gameName = MinigameType::VavoroVazur;
        int columnWidth = ColumnCount;
        FIELDS(gameName, columnWidth)
    };
    struct GameGridLayout {
        int startLesson = 0, endLesson = 0; // places in the sequence; both are part of it
        std::vector<GamePortalData> portals;
        FIELDS(startLesson, endLesson, portals)
    };
    using Row = std::vector<GamePortalData>;

    // A card that is too wide for the rest of a row begins the next one.
    static std::vector<Row> RowsOf(const std::vector<GamePortalData>& portals);

    bool IsBuildingGrid() const { return entrance.IsActive(); } // until all cards have arrived
    void RebuildGrid();

    void Fields(Archive& archive) override;

private:
    static constexpr int ColumnCount = 3;
    static constexpr float OneColumnFlexibleWidth = 1.25f; // a card of one column needs a little more
    // For a grid that is this wide
    static constexpr float ReferenceWidth = 2100, Spacing = 50;
    static constexpr float NormalRowHeight = 780, FeaturedRowHeight = 860;
    static constexpr float SpawnPortalsAnimationStartScale = 0.6f; // of a row's width
    static constexpr double SpawnPortalsDuration = 0.6;

    struct BuiltRow {
        Ref<CanvasRect> rect;
        float bottom, top; // in the grid, from 0 to 1
    };

    void Enabled() override { RebuildGrid(); } // another child may have come, or another lesson
    void LateFrame() override;
    const GameGridLayout& CurrentLayout() const;
    void AddRow(const Row& row, float bottom, float top);
    void AddPortal(const GamePortalData& portal, Ref<CanvasRect> place);
    void SpreadRows(float share);

    std::vector<GameGridLayout> gridLayouts; // the first is for all other lessons
    Asset<ObjectTemplate> portalTemplate, widePortalTemplate;
    Ref<Object> openedPortalContainer;

    std::vector<BuiltRow> rows;
    float height = 0; // at the width for which it is designed
    Tween entrance;
};
