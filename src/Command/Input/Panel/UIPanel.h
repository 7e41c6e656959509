// The base of the panels in which the interactors of modeling commands show their inputs.
//
// Beside what every panel does, its fields measure, take over parameters and know recent values, also in the rows of
// tables, and commands hear of clicks in tables.
#pragma once

#include "Control/Hosted/UIMDialogShared.h"
#include "Pravik/Table.h"
#include "ZOUI/Interaction/UIPanel.h"
#include "pkge232/Geometry3d.h"

#include <functional>

class WAxTable;
class WAxTriad;
class ZOxSceneDoc;
struct WAxTableCellPosition;

class QVxUIPanel : public WAxUIPanel, public QVxUIMDialogShared
{
public:
    using Table = JEVxTable::JEVxTableWnd;

    // Clearing the browser: what is selected there is no longer when the panel opens.
    QVxUIPanel(WAxInteractor* interactor, std::wstring name, UINT templateId, bool clearsBrowserSelection = false);
    ~QVxUIPanel() override;

    virtual ZOxSceneDoc* GetDocumentHandle() const;
    virtual void GetHUDModelPosition(PkGePoint3d& /*point*/) const {} // beside which fields belong: the origin
    // For controls that no part of the panel looks after. 0: neither does the panel, and rows of tables stay plain.
    virtual int OnInitNewControl(JEVxWndContainer* /*container*/, JEVxWnd* /*control*/) { return 0; }

    WAxInput* FindBindingInput(const JEVxWnd* control, uint32_t* dimension = nullptr) const override;
    JEVxWnd* FindBindingControl(const WAxInput* input, uint32_t dimension = 0) const override;

    // --- Of the view
    void OnUpdate(WAxInput& input, WAxInputView* source, WAxEventArgs& args) override;
    void OnUIInitialUpdated(WAxInput& input) override;
    void OnUIDisconnect(WAxInput& input) override;

    // --- Of the dialog
    JEVxBuiltInPresetUnits GetDocumentUnits() override;
    void GetHUDPosition(double& vertical, double& horizontal) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;
    int OnInitChildControl(JEVxWndContainer* container, JEVxWnd* control) override;
    int OnRemoveChildControl(JEVxWndContainer* container, JEVxWnd* control) override;
    int OnActivateChildControl(JEVxWndContainer* container, JEVxWnd* control) override;
    int OnDeactivateChildControl(JEVxWndContainer* container, JEVxWnd* control) override;
    void OnItemFocused(JEVxWnd& item) override;
    void OnItemChanged(JEVxWnd& item, UINT code) override;

protected:
    ZOxSceneDoc* GetSceneDoc() const { return GetDocumentHandle(); }

private:
    // --- Triads
    void OnTriadUIInitialized(WAxTriad& triad);
    void OnTriadDisconnect(WAxTriad& triad);
    void BindField(WAxTriad& triad, uint32_t dimension, JEVxWnd& control);
    void MakeValueEdit(WAxTriad& triad, uint32_t dimension, JEVxWnd& control) const;
    static void SetRecentValues(const WAxTriad& triad, uint32_t dimension, JEVxWnd& control);

    // --- Tables. False: there is no table control, or no input that it shows.
    bool OnInitTableRow(Table* control, WAxTable* table, int row);
    bool OnRemoveTableRow(Table* control, WAxTable* table, int row);
    bool OnActivateTableRow(Table* control, WAxTable* table, int row);
    bool OnDeactivateTableRow(Table* control, WAxTable* table, int row);
    bool ForEachTriad(Table* control, WAxTable* table, int row,
                      const std::function<void(WAxTriad& triad, JEVxWnd& control)>& action) const;
    WAxTable* GetTableOf(const Table* control) const; // the input; null when it is something else
    WAxTable* FindCell(const JEVxWnd& control, WAxTableCellPosition& cell) const; // null: it isn't in a table
    void ShowTable(WAxTable& table, Table& control);
    void ShowRow(WAxTable& table, Table& control, int row);
    void ShowCell(WAxTable& table, Table& control, const WAxTableCellPosition& cell, const WAxEventArgs& args);
    void OnTableChanged(WAxTable& table, Table& control, const WAxEventArgs& args);

    bool m_isFollowing = false; // the table control gets the rows of its input
    bool m_isRowGone = false;   // that the control is about to remove
};
