// GamesGridController: arranges the cards of the older games menu in rows of three columns. The child's
// progress determines where each game is, and which one gets its own row.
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
        int startLesson = 0, endLesson = 0; // lesson indexes, both included
        std::vector<GamePortalData> portals;
        FIELDS(startLesson, endLesson, portals)
    };
    using Row = std::vector<GamePortalData>;

    // A card that's too wide for the rest of its row starts the next one.
    static std::vector<Row> RowsOf(const std::vector<GamePortalData>& portals);

    bool IsBuildingGrid() const { return entrance.IsActive(); } // true until all cards have arrived
    void RebuildGrid();

    void Fields(Archive& archive) override;

private:
    static constexpr int ColumnCount = 3;
    // Widths are measured in columns of a wide card. A card with a single column needs slightly more.
    static constexpr float OneColumnFlexibleWidth = 1.25f;
    // Spacing and heights are for a grid of this width, and are scaled with it.
    static constexpr float ReferenceWidth = 2100, Spacing = 50;
    static constexpr float NormalRowHeight = 780, FeaturedRowHeight = 860;
    static constexpr float SpawnPortalsAnimationStartScale = 0.6f; // relative to the width of a row
    static constexpr double SpawnPortalsDuration = 0.6;

    struct BuiltRow {
        Ref<CanvasRect> rect;
        float bottom, top; // positions in the grid, from 0 to 1
    };

    void Enabled() override { RebuildGrid(); } // the child or the lesson may have changed
    void LateFrame() override;
    const GameGridLayout& CurrentLayout() const;
    static float HeightOf(const Row& row);
    static float FlexibleWidthOf(const GamePortalData& portal); // in columns of a wide card
    void AddRows(const std::vector<Row>& planned);
    void AddRow(const Row& row, float bottom, float top); // from 0 at the grid's lower edge to 1 at the top
    void AddPortal(const GamePortalData& portal, Ref<CanvasRect> place);
    void SpreadRows(float share); // from 0, when the cards begin to appear, to 1

    std::vector<GameGridLayout> gridLayouts; // the first one is also used for all remaining lessons
    Asset<ObjectTemplate> portalTemplate, widePortalTemplate;
    Ref<Object> openedPortalContainer;

    std::vector<BuiltRow> rows;
    float height = 0; // at ReferenceWidth
    Tween entrance;
};
