#include "app/qvui/ThemeManager.h"

#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/scene/Scenes.h"

#include <fmt/core.h>

void ThemeManager::KeepFittedToScreen(const Ref<Document>& document) {
    auto apply = [document] {
        document->SetSettings(GetCalculatedPanelSettings());
        if (auto root = document->Root()) SetResponsiveClasses(root);
    };
    apply();
    // Some pages call this each time they open, so the previous handlers have to go.
    DeviceOrientationUtility::OnOrientationChange.RemoveAllOf(*document);
    DeviceOrientationUtility::OnOrientationChange.Add(*document, apply);
    Screen::Changed.RemoveAllOf(*document);
    Screen::Changed.Add(*document, apply); // a window can also be resized
}

std::optional<QVUIOrientation> ThemeManager::OnlyOrientation(SceneIndex scene) {
    switch (scene) {
    case SceneIndex::GrownupZone:
        return QVUIOrientation::Portrait;
    case SceneIndex::Lessons:
    case SceneIndex::TeacherAdmin:
        return QVUIOrientation::Landscape;
    default:
        return std::nullopt;
    }
}

// The orientation of a page that's centered in the window, at tablet size; nullopt if it fills the window.
static std::optional<QVUIOrientation> CenteredOrientation() {
    if (Device::I().CanBeTurned()) return std::nullopt;
    // A window can't be rotated, so pages that need another orientation are centered.
    const auto onlyOrientation = ThemeManager::OnlyOrientation(SceneIndex(Scenes::ActiveIndex()));
    const auto windowOrientation = DeviceOrientationUtility::DetectDeviceOrientation();
    if (onlyOrientation && onlyOrientation != windowOrientation) return onlyOrientation;
    // Portrait pages are also centered in a nearly square window. Across its full width, they'd be too tall.
    const bool isNearlySquare = windowOrientation == QVUIOrientation::Portrait &&
                                DeviceOrientationUtility::GetAspectRatio() < 4 / 3.f;
    return isNearlySquare ? std::optional(windowOrientation) : std::nullopt;
}

Asset<PanelSettings> ThemeManager::GetCalculatedPanelSettings() {
    if (const auto centeredOrientation = CenteredOrientation())
        return Resources::Load<PanelSettings>("UI/Window" + EnumName(*centeredOrientation));
    const char* device = DeviceOrientationUtility::IsTablet() ? "Tablet" : "Phone";
    const auto orientation = DeviceOrientationUtility::DetectDeviceOrientation();
    return Resources::Load<PanelSettings>(fmt::format("UI/{}{}", device, EnumName(orientation)));
}

void ThemeManager::SetResponsiveClasses(const Ref<Element>& root) {
    const auto centeredOrientation = CenteredOrientation();
    const auto orientation =
        centeredOrientation.value_or(DeviceOrientationUtility::DetectDeviceOrientation());
    const bool isLandscape = orientation == QVUIOrientation::Landscape;
    // Centered pages have the size of a tablet.
    const bool isTablet = centeredOrientation || DeviceOrientationUtility::IsTablet();
    root->SetClass("landscape-phone", isLandscape && !isTablet);
    root->SetClass("landscape-tablet", isLandscape && isTablet);
    root->SetClass("portrait-phone", !isLandscape && !isTablet);
    root->SetClass("portrait-tablet", !isLandscape && isTablet);
}
