// Drags an end of the segment as which a work axis is shown.
#pragma once

#include "Scene/Edit/PreviewManipulator.h"

class QVxWorkaxisStretcher : public QVxPreviewManipulator
{
public:
    enum EEnd : uint32_t
    {
        Start = 0,
        End = 1,
    };

    QVxWorkaxisStretcher(VOxSelection* selection, uint32_t end) : QVxPreviewManipulator(selection), m_end(end) {}

    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

protected:
    bool MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context) override;
    void MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to) override;
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;

private:
    uint32_t m_end;
    PkGePoint3d m_ends[2]; // on the X axis of the node's coordinates
};
