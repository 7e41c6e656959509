// The distance or angle of a plane while the user enters it: by a triad with a toolbar beside it or, where no triad can
// stand, in a dialog. A preview shows where the plane is going to lie.
#pragma once

#include "Command/WorkFeature/CGTriadRecord.h"
#include "pkge232/Curves3d.h"
#include "tqu/Owned.h"

#include <array>

class AngleWorkplanePreviewNode;
class DimFormatOverrideReq;
class OffsetWorkplanePreviewNode;
class QVxCGPlaneData;
class QVxCGSectionRecord;
class QVxOffsetWorkplaneDlg;
class QVxRVECController;
class QVxTriadInertSelector;
class RVECModifyToleranceReq;
class VOxDisplayListNode;

class QVxCGValueEntry
{
public:
    explicit QVxCGValueEntry(QVxCGTool& tool);
    QVxCGValueEntry(const QVxCGValueEntry&) = delete;
    QVxCGValueEntry& operator=(const QVxCGValueEntry&) = delete;
    ~QVxCGValueEntry();

    void Close();  // takes away all that is seen of it
    void Forget(); // and what it knows of the edited plane

    // --- The value
    bool IsOffset() const; // otherwise an angle, or nothing yet
    bool GetValue(double& value) const;
    std::wstring GetValueText() const;
    void SetDistanceInDialog(double distance);
    bool TakeTypedValue();                            // also what was typed just now; false: it isn't valid
    SmartPtr<VOxSelection> GetFinalSelection() const; // from which it is counted
    ZOxState* GetInertSelectorState();                // that waits for the value

    // --- Who takes it in
    void BuildDialog(const SmartPtr<VOxSelection>& selection, bool isAngle);
    void CloseDialog();
    void OnDlgCtrlFocusChange(UINT control);

    QVxCGTriadRecord* GetTriadRecord() const { return m_triad.get(); }
    QVxCGSectionRecord* GetSectionRecord() const; // null while there is no triad, or it is of another tool
    // The offset is by which the plane of a section is away from its pick already.
    bool BuildTriadAndMiniToolbar(bool isOffset, const PkGeMatrix3d& offset = PkGeMatrix3d::kIdentity);
    void BuildMiniToolbar(bool isOffset); // without a triad
    void SetReferencingSelection(const SmartPtr<VOxSelection>& selection);
    void OnDragStart();
    void RememberValue(); // a drag is about to change it
    bool HasDragged() const { return !m_beforeDrags.empty(); }
    void UndoDrag(); // the last one
    void OnDragEnd();
    // By which the toolbar is moved from its place at the field of the triad, in pixels.
    PkGePoint2d GetToolbarPositionAdjustment(size_t field) const;

    // --- Previews of the plane
    void AddPreviewNode(const SmartPtr<ZOxSelectionSet>& picks);
    void AddPreviewNode(const SmartPtr<VOxSelection>& selection, const PkGeVector3d& direction, double distance);
    void AddPreviewNode(const PkGePlane& plane);
    void UpdatePreviewNode();                                 // to the value
    SmartPtr<ZOxSelectionSet> GetPreviewedSelections() const; // of a plane at an angle; null without a preview

    // --- A plane whose value is edited where it is
    QVxCGPlaneData* GetEditWorkPlaneData();
    bool IsEditingOffsetPlane();
    const std::wstring& GetCommitValue() const { return m_commitValue; }
    void SetCommitValue(const std::wstring& value) { m_commitValue = value; }
    const SmartPtr<RVECModifyToleranceReq>& GetToleranceRequest(bool create);
    const SmartPtr<DimFormatOverrideReq>& GetDimFormatOverrideReq(bool create);

    // --- For other modules
    void SetToolbarPositionAdjustment(size_t field, const PkGePoint2d& adjustment);

private:
    void ShowPreview(const TQuRef<VOxDisplayListNode>& node);
    void DeletePreviewNodes();

    QVxCGTool& m_tool;
    std::unique_ptr<QVxTriadInertSelector> m_inertSelectorState;
    std::unique_ptr<QVxRVECController> m_rvecController;
    std::unique_ptr<QVxOffsetWorkplaneDlg> m_dialog;
    std::unique_ptr<QVxCGTriadRecord> m_triad;
    std::array<PkGePoint2d, 7> m_toolbarPositionAdjustments;
    TQuOwned<OffsetWorkplanePreviewNode> m_previewNode;
    TQuOwned<AngleWorkplanePreviewNode> m_secondPreviewNode;
    std::unique_ptr<QVxCGPlaneData> m_editWorkPlaneData;
    SmartPtr<RVECModifyToleranceReq> m_toleranceRequest;
    SmartPtr<DimFormatOverrideReq> m_dimFormatOverrideReq;
    std::vector<std::wstring> m_beforeDrags; // what the value was
    std::wstring m_commitValue;              // that the edited plane is to have
};
