#include "older/games/GamesGridController.h"

#include "app/curriculum/CurrentLesson.h"
#include "engine/base/Log.h"
#include "older/games/GamePortal.h"

#include <algorithm>
#include <fmt/core.h>

COMPONENT(GamesGridController)

void GamesGridController::Fields(Archive& archive) {
    EACH_FIELD(archive, gridLayouts, portalTemplate, widePortalTemplate, openedPortalContainer);
}

const GamesGridController::GameGridLayout& GamesGridController::CurrentLayout() const {
    const int lesson = CurrentLesson::Index().value_or(0);
    const auto found = std::ranges::find_if(gridLayouts, [lesson](const GameGridLayout& layout) {
        return layout.startLesson <= lesson && lesson <= layout.endLesson;
    });
    return found == gridLayouts.end() ? gridLayouts.at(0) : *found;
}

static int ColumnsOf(const GamesGridController::Row& row) {
    int columns = 0;
    for (auto& portal : row) columns += portal.columnWidth;
    return columns;
}

std::vector<GamesGridController::Row>
GamesGridController::RowsOf(const std::vector<GamePortalData>& portals) {
    std::vector<Row> rows;
    for (auto& portal : portals) {
        if (rows.empty() || ColumnsOf(rows.back()) + portal.columnWidth > ColumnCount) rows.emplace_back();
        rows.back().push_back(portal);
    }
    return rows;
}

float GamesGridController::HeightOf(const Row& row) {
    const bool isFeatured = row.front().columnWidth == ColumnCount;
    return isFeatured ? FeaturedRowHeight : NormalRowHeight;
}

float GamesGridController::FlexibleWidthOf(const GamePortalData& portal) {
    return portal.columnWidth == 1 ? OneColumnFlexibleWidth : float(portal.columnWidth);
}

void GamesGridController::RebuildGrid() {
    entrance.Stop();
    rows.clear();
    GetObject()->DestroyChildren();
    openedPortalContainer->DestroyChildren(); // in case a card was open when the user left the menu
    openedPortalContainer->SetActive(false);

    AddRows(RowsOf(CurrentLayout().portals));
    const auto spread = [this](float share) { SpreadRows(share); };
    entrance =
        Tweens::Between(0.f, 1.f, spread, SpawnPortalsDuration).SetEase(Ease::OutCubic).SetOwner(*this);
}

// Adds the rows from top to bottom.
void GamesGridController::AddRows(const std::vector<Row>& planned) {
    height = 0;
    for (auto& row : planned) {
        if (height > 0) height += Spacing;
        height += HeightOf(row);
    }
    float top = height;
    for (auto& row : planned) {
        const float bottom = top - HeightOf(row);
        AddRow(row, bottom / height, top / height);
        top = bottom - Spacing;
    }
}

static Ref<CanvasRect> AddRect(const std::string& name, const Ref<Object>& parent,
                               const CanvasRect::Anchors& anchors) {
    const auto rect = Object::New(name, parent)->Add<CanvasRect>();
    rect->SetAnchors(anchors);
    return rect;
}

void GamesGridController::AddRow(const Row& row, float bottom, float top) {
    const int emptyColumns = ColumnCount - ColumnsOf(row); // at the right end
    float totalFlexibleWidth = float(emptyColumns);
    for (auto& portal : row) totalFlexibleWidth += FlexibleWidthOf(portal);
    // There's a gap between cards, and one before the empty columns, but none between empty columns.
    const size_t gapCount = emptyColumns > 0 ? row.size() : row.size() - 1;
    const float unitWidth = (ReferenceWidth - Spacing * float(gapCount)) / totalFlexibleWidth;

    const auto rect = AddRect(fmt::format("Row {}", rows.size() + 1), GetObject(), {{0, bottom}, {1, top}});
    rows.push_back({rect, bottom, top});
    float left = 0;
    for (auto& portal : row) {
        const float right = left + unitWidth * FlexibleWidthOf(portal);
        AddPortal(portal, AddRect("Place", rect->GetObject(),
                                  {{left / ReferenceWidth, 0}, {right / ReferenceWidth, 1}}));
        left = right + Spacing;
    }
}

void GamesGridController::AddPortal(const GamePortalData& portal, Ref<CanvasRect> place) {
    const auto games = LessonDataManager::I()->MinigamesCurriculum()->All<MinigameDataObjectSO>();
    const auto game =
        std::ranges::find_if(games, [&](auto& each) { return each.second->minigameType == portal.gameName; });
    const bool hasCard = game != games.end() && !game->second->isPrintable;
    if (!hasCard)
        return Log::Error("There is no card template for the game {} with {} columns",
                          EnumName(portal.gameName), portal.columnWidth);
    const auto& card = portal.columnWidth == 1 ? portalTemplate : widePortalTemplate;
    card->Instantiate(place->GetObject())->Get<GamePortal>()->Setup(game->second, openedPortalContainer);
}

// Rows alternate between growing from the left and from the right.
void GamesGridController::SpreadRows(float share) {
    GetObject()->GetInParents<CanvasGroup>()->alpha = share;
    const float width = Lerp(SpawnPortalsAnimationStartScale, 1.f, share);
    for (size_t i = 0; i < rows.size(); ++i) {
        const float left = i % 2 == 0 ? 1 - width : 0;
        rows[i].rect->SetAnchors({{left, rows[i].bottom}, {left + width, rows[i].top}});
    }
}

void GamesGridController::LateFrame() {
    const auto own = GetObject()->Get<CanvasRect>();
    own->SetHeight(height * own->Size().x / ReferenceWidth);
}
