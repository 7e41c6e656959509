// The sheet of the styles of surface texture symbols: which symbols a standard has, and how those look that hold for
// all surfaces without one of their own.
#pragma once

#include "Control/Picker/BitmapCheckBoxList.h"
#include "Control/Styles/SubStyleSheet.h"
#include "Pravik/BitmapStatic.h"
#include "Ze/SymbolStyles.h"

class QVxSurfaceTextureStylePage : public QVxSubStylePage
{
public:
    QVxSurfaceTextureStylePage();

    bool Show(const ZExSurfaceTextureStyleData& data);
    void Store(ZExSurfaceTextureStyleData& data) const;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    bool IsEdit(UINT id, UINT notification) const override;

private:
    void ShowStandard(); // its picture, and what only some standards have
    void ShowToggles();

    QojButton m_symbol, m_allAround; // both stay down
    QVxBitmapCheckBoxList m_lays, m_categories;
    ZOxComboBoxWithTip m_standards;
    QojBitmapStatic m_picture;
    // Stays until the user chooses another, also when the list doesn't have it.
    ZExSurfaceTextureStyle::DraftingStandard m_standard = ZExSurfaceTextureStyleData::FirstStandard;
};

class QVxSurfaceTextureStyleMajorityPage : public QVxStylesPropertyPage
{
    DECLARE_MESSAGE_MAP()

public:
    QVxSurfaceTextureStyleMajorityPage();

    void Show(int majority);
    int GetMajority() const { return m_majority; }

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;

private:
    void OnMajority();
    void ShowMajority();

    int m_majority = 0;
    QojBitmapStatic m_picture;
};

class QVxSurfaceTextureStyleSheet : public QVxSubStyleSheet<ZExSurfaceTextureStyle, QVxSurfaceTextureStylePage>
{
public:
    QVxSurfaceTextureStyleSheet();

    BOOL OnInitDialog() override;
    using QVxSubStyleSheet::InitPages;
    void InitPages() override;

protected:
    void Store(ZExSurfaceTextureStyleData& data) override;

private:
    QVxSurfaceTextureStyleMajorityPage m_majorityPage;
};
