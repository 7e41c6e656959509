// The page of a lighting style for its lamps: how bright they are together, how much light comes from everywhere, and a
// tab for each light.
#pragma once

#include "Control/Styles/LightTabCtrl.h"
#include "Control/Styles/LightingPage.h"

class QVxSingleLightPage;

class QVxStandardLightingPage : public QVxLightingPage
{
    DECLARE_MESSAGE_MAP()

public:
    static constexpr size_t kLights = 4; // of every style that was edited here

    explicit QVxStandardLightingPage(QVxLightingStyleSheet& sheet);
    ~QVxStandardLightingPage() override;

    void StoreStyle(ZOxLightingData& data) const override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void InitializeControls() override;
    void ShowStyle(const ZOxLightingData& data) override;

private:
    void OnTabChosen(NMHDR* header, LRESULT* result);
    void ShowChosenLight();

    QVxLightingValue m_brightness, m_ambience;
    QVxLightTabCtrl m_tabs;
    std::array<std::unique_ptr<QVxSingleLightPage>, kLights> m_lightPages;
};
