// The page of a lighting style for the environment that lights the view.
#pragma once

#include "Control/Styles/LightingPage.h"
#include "Pravik/BitmapStatic.h"
#include "ZOUI/Controls/ImageStatic.h"

class QVxIBLPage : public QVxLightingPage
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxIBLPage(QVxLightingStyleSheet& sheet);
    ~QVxIBLPage() override;

    // The environment that the user has made here last, as long as no saved style uses it.
    void ForgetCustomEnvironment(bool deletesFolder);

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void InitializeControls() override;
    void ShowStyle(const ZOxLightingData& data) override;
    void StoreStyle(ZOxLightingData& data) const override;

private:
    void ShowEnvironment(const std::wstring& id);
    void OnCustomize();

    std::wstring m_environment;       // its id
    std::wstring m_customEnvironment; // empty: none that could be forgotten
    ZOxImageStatic m_picture;
    QojBitmapStatic m_rotationPicture;
    CButton m_showsImage;
    QVxLightingValue m_adjustment, m_rotation, m_scale;
};
