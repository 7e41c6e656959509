// Shows the line types of a document with a sample of each: the user picks one, or loads more.
#pragma once

#include "Control/Picker/PickListCtrl.h"
#include "Control/Picker/StylesDlg.h"
#include "KU/LineType.h"
#include "Pravik/Button.h"

class ZOxSceneDoc;

class CSelectLinetypeListCtrl : public CPickListCtrl
{
public:
    enum Column
    {
        Name,
        Sample,
        Description,
    };

    explicit CSelectLinetypeListCtrl(ZOxSceneDoc* document) : m_document(document) {}

    void DrawItem(DRAWITEMSTRUCT* draw) override;

protected:
    bool MaySort(int column) const override { return column != Sample; }
    int Compare(uintptr_t first, uintptr_t second, int column, bool isAscending) const override;

private:
    ZOxSceneDoc* const m_document;
};

class QVxSelectLineTypeDlg : public QVxStylesDlg
{
    DECLARE_MESSAGE_MAP()

public:
    // The line type is that of the layer when it is kByLayerLineType. Flags: NoByLayer and OnlyStandard of
    // QVxLineStyleComboBox.
    QVxSelectLineTypeDlg(ZOxSceneDoc* document, uint32_t current, uint32_t flags);

    uint32_t GetSelectedLineType() const { return m_current; }

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* exchange) override;
    void OnOK() override;

private:
    void FillList();
    void SelectCurrent();
    void TakeCurrent();

    void OnLoad();
    void OnListChanged(NMLISTVIEW* change, LRESULT* result);

    ZOxSceneDoc* const m_document;
    uint32_t m_current;
    const uint32_t m_flags;
    QojButton m_load;
    CSelectLinetypeListCtrl m_list;
};
