#include "app/qvui/ThemeManager.h"

#include "app/qvui/DeviceOrientationUtility.h"

void ThemeManager::Follow(const Ref<Document>& document) {
    auto apply = [document] {
        document->SetSettings(GetCalculatedPanelSettings());
        if (auto root = document->Root()) SetResponsiveClasses(root);
    };
    apply();
    DeviceOrientationUtility::OnOrientationChange.RemoveAllOf(*document);
    DeviceOrientationUtility::OnOrientationChange.Add(*document, apply);
}

Asset<PanelSettings> ThemeManager::GetCalculatedPanelSettings() {
    return Resources::Load<PanelSettings>(std::string("UI/") +
                                          (DeviceOrientationUtility::IsTablet() ? "Tablet" : "Phone") +
                                          EnumName(DeviceOrientationUtility::DetectDeviceOrientation()));
}

void ThemeManager::SetResponsiveClasses(const Ref<Element>& root) {
    bool isAcross = DeviceOrientationUtility::IsLandscape(), isTablet = DeviceOrientationUtility::IsTablet();
    root->SetClass("landscape-phone", isAcross && !isTablet);
    root->SetClass("landscape-tablet", isAcross && isTablet);
    root->SetClass("portrait-phone", !isAcross && !isTablet);
    root->SetClass("portrait-tablet", !isAcross && isTablet);
}
