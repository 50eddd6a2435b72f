#include "app/qvui/ThemeManager.h"

#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/scene/Scenes.h"

#include <fmt/core.h>

void ThemeManager::Follow(const Ref<Document>& document) {
    auto apply = [document] {
        document->SetSettings(GetCalculatedPanelSettings());
        if (auto root = document->Root()) SetResponsiveClasses(root);
    };
    apply();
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

// A window can't be rotated. Pages that need another orientation are centered in it, at tablet size. This is
// the orientation of such pages, or nullopt if they can fill the screen.
static std::optional<QVUIOrientation> CenteredOrientation() {
    if (Device::I().CanBeTurned()) return std::nullopt;
    const auto onlyOrientation = ThemeManager::OnlyOrientation(SceneIndex(Scenes::ActiveIndex()));
    const auto windowOrientation = DeviceOrientationUtility::DetectDeviceOrientation();
    if (onlyOrientation && onlyOrientation != windowOrientation) return onlyOrientation;
    // A window that's barely taller than wide isn't tall enough for pages that wide.
    const bool isTooLow = windowOrientation == QVUIOrientation::Portrait &&
                          DeviceOrientationUtility::GetAspectRatio() < 4 / 3.f;
    return isTooLow ? std::optional(windowOrientation) : std::nullopt;
}

Asset<PanelSettings> ThemeManager::GetCalculatedPanelSettings() {
    if (const auto centered = CenteredOrientation())
        return Resources::Load<PanelSettings>("UI/Window" + EnumName(*centered));
    const char* device = DeviceOrientationUtility::IsTablet() ? "Tablet" : "Phone";
    const auto orientation = DeviceOrientationUtility::DetectDeviceOrientation();
    return Resources::Load<PanelSettings>(fmt::format("UI/{}{}", device, EnumName(orientation)));
}

void ThemeManager::SetResponsiveClasses(const Ref<Element>& root) {
    const auto centered = CenteredOrientation();
    const auto orientation = centered.value_or(DeviceOrientationUtility::DetectDeviceOrientation());
    const bool isLandscape = orientation == QVUIOrientation::Landscape;
    const bool isTablet = centered || DeviceOrientationUtility::IsTablet();
    root->SetClass("landscape-phone", isLandscape && !isTablet);
    root->SetClass("landscape-tablet", isLandscape && isTablet);
    root->SetClass("portrait-phone", !isLandscape && !isTablet);
    root->SetClass("portrait-tablet", !isLandscape && isTablet);
}
