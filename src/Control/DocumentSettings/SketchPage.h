// The page of a document's settings for its sketches: the grid, the weights of lines, and the bends of those in space.
#pragma once

#include "Control/Common/DialogFields.h"
#include "Control/DocumentSettings/SettingEdit.h"
#include "QvSrv/Sketch/SketchPageReq.h"
#include "ZOUI/Dialogs/ExtendPropSheet.h"

class QVxSketchPage : public QVxDialogWithFields<ZOxExtendPropPage>
{
public:
    QVxSketchPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet);

    BOOL OnInitDialog() override;
    BOOL OnSetActive() override;
    BOOL OnApply() override;

protected:
    void OnFieldChanged(UINT) override { Modified(); }

private:
    using Edit = QVxSettingEdit<QVxRealEditCtrlEx>;

    void AddValue(UINT id, Edit& edit, std::wstring& setting);
    void AddRange(UINT id, size_t place, uint32_t faultMessage);
    bool AreRangesUsed() const;
    bool IsMetric() const;
    double GetRangeFactor() const; // from centimetres to what the ranges are shown in

    ZOxSceneDoc* m_document;
    ZOxExtendPropSheet* m_sheet;
    QVxSketchPageData m_data;
    Edit m_snapX, m_snapY, m_bendRadius;
};
