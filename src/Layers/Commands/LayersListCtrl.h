// The layers of a drawing, which the user edits in their cells.
//
// The rows are copies. What the user changes becomes requests in a composite, which the page executes.
#pragma once

#include "Control/Picker/FontSizeCombo.h"
#include "Control/Picker/LineStyleComboBox.h"
#include "KU/LayerStyle.h"
#include "Layers/Commands/CellEditors.h"
#include "Layers/Commands/StylesListCtrl.h"
#include "ZOSrv/CompositeRequest.h"

// What the list asks and tells the page on which it stands.
class QVxLayersListHost
{
public:
    virtual bool AddToStandard() const = 0; // the document's standard shall offer new layers
    virtual void NewLayerAdded() = 0;

protected:
    ~QVxLayersListHost() = default;
};

class QVxLayersListCtrl : public QVxStylesListCtrl
{
    DECLARE_DYNAMIC(QVxLayersListCtrl)
    DECLARE_MESSAGE_MAP()

public:
    enum EColumn : int
    {
        Marker,
        Name,
        OnOff,
        Color,
        LineType,
        LineWeight,
        ScaleByLineWeight,
        Plot,
    };

    explicit QVxLayersListCtrl(ZOxSceneDoc* document); // null: there is nothing to edit
    ~QVxLayersListCtrl() override;

    void SetRequest(SmartPtr<ZOxCompositChangeRequest> request) { m_request = std::move(request); }
    void Refresh();                                       // shows the layers as the document has them
    void SelectLayer(const TQuRef<KUxLayerStyle>& layer); // and lets the user type its name
    virtual void AddLayer(); // like the active one, or a plain one; the user can type its name at once

    // Whether the composite has got new layers.
    bool IsAddRequestQueued() const { return m_addRequestQueued; }
    void ClearAddRequestQueued() { m_addRequestQueued = false; }

protected:
    void Initialize() override;
    int DrawRow(CDC* dc, int row) override;
    void DrawCell(CDC* dc, const RECT& rect, int row, int column, int state) override;
    bool IsSelecting() const override { return GetSelectedCount() > 1; } // the active row has its marker
    bool CanEditMultipleRows(int column) const override { return column != Name; }
    int _GetItemHeight() override { return 18; }
    void NotifyParentDialog(int formerRow) override;

private:
    struct Layer
    {
        std::wstring name;
        KUxLayerData data;
        bool isOfDocument = true;    // or will be: otherwise only the library has it
        std::wstring documentName{}; // under which the document has it now
    };

    bool OnSize_ShouldScaleColumnToTitle() const override { return false; }

    void OnLButtonDown(UINT keys, CPoint point);
    void OnKeyDown(UINT key, UINT repeats, UINT flags);
    void OnColumnClick(NMHDR* header, LRESULT* result);

    // --- Rows
    Layer* GetLayer(int row) const; // null: the last row, which asks for a new one
    int FindRow(std::wstring_view name) const;
    void InsertLayer(int row, Layer layer);
    void ShowTexts(int row);
    void ShowAllTexts();
    void Sort();
    int Compare(const Layer& one, const Layer& other) const;
    std::wstring GetLineTypeName(const Layer& layer) const;

    // --- Editing
    void OnGetCellEditor(NMHDR* header, LRESULT* result);
    void OnGetDisplayEditor(NMHDR* header, LRESULT* result);
    void OnReleaseCellEditor(NMHDR* header, LRESULT* result);
    void OnCellChanged(NMHDR* header, LRESULT* result);
    void OnLineTypeChange();
    void OnLineWeightChange();
    LRESULT OnLineWeightTakenBack(WPARAM id, LPARAM data);

    void CreateNameEditor(const CRect& cell, const Layer& layer);
    CWnd* CreateLineTypeCombo(const CRect& cell, const Layer& layer);
    CWnd* CreateLineWeightCombo(const CRect& cell, const Layer& layer);
    void RequestChange(Layer& layer, const Layer& before);
    void AddRequest(SmartPtr<ZOxChangeRequest> request);
    void Refuse(uint32_t title, const std::wstring& text);

    // --- Names
    uint32_t FindConflict(std::wstring_view name, const Layer* except) const; // the message that tells it; 0: none
    void Rename(Layer& layer);                                                // as it was typed
    std::wstring ProposeName(const Layer* base) const;

    ZOxSceneDoc* const m_document;
    SmartPtr<ZOxCompositChangeRequest> m_request;
    bool m_addRequestQueued = false;
    const CString m_newLayerPrompt;
    std::vector<std::unique_ptr<Layer>> m_layers;
    std::map<Layer*, Layer> m_pendingChanges; // the layers that the edit has touched, as they were before

    ZOxCellEditor m_nameEditor;
    QVxCellVisibilityEditor m_visibilityEditor;
    QVxCellColorEditor m_colorEditor;
    QVxLineStyleComboBox m_lineTypeCombo;
    QVxFontSizeCombo m_lineWeightCombo;
    QVxCellCheckBoxEditor m_scaleEditor;
    QVxCellPlotNoPlotEditor m_plotEditor;
};
