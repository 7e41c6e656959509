// The pages of the cross-section dialog: where one section lies, or where a series does and how thick its walls may be.
#pragma once

#include "Control/Common/SelectButton.h"
#include "Control/ValueEntry/IntEditCtrl.h"
#include "KU/SelectionSet.h"
#include "MFC/ComboBox.h"
#include "MFC/PropertySheet.h"
#include "Pravik/BitmapStatic.h"
#include "QvSrv/Analysis/AnalysisData.h"
#include "ZOUI/Dialogs/SimpleLayout.h"

class QVxATCrossSectionDialog;
class QVxSelectButtonSyncronizer;

// Stands in the dialog itself, without a sheet.
class CrossSectionPage : public CPropertyPage
{
    DECLARE_MESSAGE_MAP()

public:
    CrossSectionPage(UINT templateId, QVxATCrossSectionDialog& dialog, QVxATCrossSectionData& data);
    ~CrossSectionPage() override;

    BOOL OnInitDialog() override;
    virtual void UpdateFromData() = 0;
    void SetSelectButtonDown(bool isDown);

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    void FollowPicks(); // with the select button, from now on
    bool HasPicks() const { return m_picks && !m_picks->IsEmpty(); }
    double EvaluateLength(const std::wstring& text) const; // 1 for what is none

    ZOxSimpleLayout m_layout{this};
    QVxATCrossSectionDialog& m_dialog;
    QVxATCrossSectionData& m_data;
    QVxSelectButton m_select;
    SmartPtr<ZOxSelectionSet> m_picks; // once the page follows them
    bool m_isFilling = true;           // the texts come from the data, or are still to come

private:
    void OnSelectButtonDown(NMHDR* header, LRESULT* result);
    void OnSelectButtonFilled(NMHDR* header, LRESULT* result);

    std::unique_ptr<QVxSelectButtonSyncronizer> m_synchronizer;
};

// A value edit with the texts to which it is bound.
template <class Edit> struct CrossSectionEdit
{
    CrossSectionEdit(const QVxATCrossSectionData& data, uint32_t nameMessage, const KYxUnitComplex& unit);

    CString name, text;
    Edit edit;
};

class QVxATSimpleAnalysisPage : public CrossSectionPage
{
    DECLARE_MESSAGE_MAP()

public:
    QVxATSimpleAnalysisPage(QVxATCrossSectionDialog& dialog, QVxATCrossSectionData& data);

    BOOL OnInitDialog() override;
    void UpdateFromData() override;
    void UpdateDirection();
    void EnableDirection(bool enable);
    QVxRealEditCtrl& GetOffset() { return m_offset.edit; }

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnDirectionAlong() { SetDirection(true); }
    void OnDirectionAgainst() { SetDirection(false); }
    void SetDirection(bool isAlongNormal);
    void OnOffsetChange();

    CrossSectionEdit<QVxRealEditCtrl> m_offset;
    QojButton m_along, m_against;
};

class QVxATAdvancedAnalysisPage : public CrossSectionPage
{
    DECLARE_MESSAGE_MAP()

public:
    QVxATAdvancedAnalysisPage(QVxATCrossSectionDialog& dialog, QVxATCrossSectionData& data);

    BOOL OnInitDialog() override;
    void UpdateFromData() override;
    void UpdateDirection();
    void EnableDirection(bool enable);
    void SetPlaneSelectMode(bool isSelectMode); // picking begins anew
    QVxRealEditCtrl& GetDistance() { return m_distance.edit; }
    QVxRealEditCtrl& GetMaximum() { return m_maximum.edit; }
    QVxRealEditCtrl& GetMinimum() { return m_minimum.edit; }

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void EnableOffsetControls(bool enable);
    void UpdateMinimumRange();
    void OnModeRadio();
    void OnMaxChange();
    void OnMinChange();
    void OnDistanceChange();
    void OnCountChange();
    void OnBothWays();
    void OnFlipDirection();
    void OnSpacingMethod();

    CrossSectionEdit<QVxRealEditCtrl> m_maximum, m_minimum, m_distance;
    CrossSectionEdit<QVxIntEditCtrl> m_count;
    CComboBox m_spacing;
    QojButton m_direction, m_bothWays;
    QojBitmapStatic m_maximumPicture, m_minimumPicture;
};
