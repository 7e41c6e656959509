// The triad of a work-feature tool, by which the user drags a distance or an angle, and the mini-toolbar beside it, in
// which the value can be typed. Both show the same value.
#pragma once

#include "Command/Triad/TriadModifier.h"
#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "KU/SelectionSet.h"
#include "VOData/Selection.h"

class QVxCGTool;
class QVxTriadListener;
class VOxSceneView;

class QVxCGTriadRecord
{
public:
    // Without a triad the toolbar stands alone: the value of a plane is typed anew, but what it is made from is lost.
    QVxCGTriadRecord(QVxCGTool& tool, bool isOffset, bool requireTriad);
    QVxCGTriadRecord(const QVxCGTriadRecord&) = delete;
    QVxCGTriadRecord& operator=(const QVxCGTriadRecord&) = delete;
    virtual ~QVxCGTriadRecord();

    bool IsOffset() const { return m_isOffset; } // otherwise the value is an angle
    QVxTriadModifier* GetTriad() const { return m_triadModifier.get(); }
    QVxNonWAxMiniToolbar* GetMiniToolbar() const { return m_miniToolbar.get(); }
    // What the value is counted from.
    const SmartPtr<VOxSelection>& GetReferencingSelection() const { return m_referencingSelection; }
    void SetReferencingSelection(const SmartPtr<VOxSelection>& selection) { m_referencingSelection = selection; }

    // --- The triad
    // False: there is nothing to put it on. Only that of a section starts at an offset from there.
    bool BuildTriad(const SmartPtr<ZOxSelectionSet>& picks, bool isOffset, const PkGeMatrix3d& offset);
    PkGeMatrix3d GetOffset() const; // by which it was dragged
    double GetValue() const;
    virtual std::wstring GetValueText() const; // as typed, or as the triad shows it
    void ApplyOffset(double distance);         // as if the user had dragged it
    PkGePoint3d ActivePosition() const;        // of the value's field; the origin without a triad
    void OnActiveSceneView(ZOxView* view);

    // --- The toolbar
    bool BuildMiniToolbar();
    void UpdateMiniToolbar(bool reposition = true);
    void PlaceMiniToolbar(); // beside the triad
    void RemoveMiniToolbar() { m_miniToolbar.reset(); }
    void SetFocusRVEC();
    bool ValidateQTMtbRVECValue(const std::wstring& text) const;
    bool TakeTypedValue();                             // also what the user has typed just now; false: it isn't valid
    bool IsButtonEnabled(const wchar_t* button) const; // false without a toolbar

    std::wstring GetTypedText() const;
    std::wstring ApplyFormatOverrideToOffsetText(const std::wstring& text) const;

    void OnRvecCommitValue(const std::wstring& text);
    void ProcessQtMTBEvent(ZOxMiniToolbarNotifier::EEventType type, const std::wstring& item,
                           const ZOxMiniToolbarNotifier::EventArgs& args);

protected:
    virtual const wchar_t* GetLayout() const;
    virtual WAxTriadTypes::EHotZone GetValueZone() const; // of the triad
    virtual void OnClicked(const std::wstring& /*item*/) {}
    virtual void OnChecked(const std::wstring& /*item*/) {}

    QVxCGTool& GetTool() const { return m_tool; }
    void SetOffsetMode(bool isOffset) { m_isOffset = isOffset; }
    void StartOffsetTriad(const PkGeMatrix3d& frame);
    void ShowTriad(); // and let the user drag it
    void MoveTriad(const PkGeMatrix3d& place);
    void RemoveTriad();
    virtual void LoadLayout();

private:
    const wchar_t* GetValueItem() const;
    CPoint GetToolbarPosition() const;
    QVxMtbEditCtrl* GetEdit() const;
    void SetUpEdit(QVxMtbEditCtrl& edit);
    void ShowValidity(bool isValid);
    void ApplyTypedValue(const std::wstring& text);
    std::wstring GetRVECTooltip(const std::wstring& text, bool isValid) const; // of an edited value
    void StartTriad(const PkGeMatrix3d& start, WAxTriadTypes::EHotZone zone, uint32_t flags);
    void ApplyFirstValue(WAxTriadTypes::EHotZone zone, double value, bool notify);
    VOxSceneView* GetView() const;

    QVxCGTool& m_tool;
    bool m_isOffset;
    bool m_requireTriad; // the toolbar is refused while there is none
    bool m_inViewChange = false;
    std::unique_ptr<QVxTriadModifier> m_triadModifier;
    std::unique_ptr<QVxTriadListener> m_triadListener; // lets the user drag it
    std::unique_ptr<QVxNonWAxMiniToolbar> m_miniToolbar;
    HWND m_viewWindow = nullptr; // in which both are shown
    SmartPtr<VOxSelection> m_referencingSelection;
};
