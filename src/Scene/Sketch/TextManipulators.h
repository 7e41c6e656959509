// What the user does with the texts of plane sketches: a double click edits one, dragging a hot point resizes its box.
#pragma once

#include "Scene/Edit/PreviewManipulator.h"
#include "ky/Text/String.h"

class QVxSketchTextEditManipulator : public VOxManipulator
{
public:
    explicit QVxSketchTextEditManipulator(VOxSelection* selection) : VOxManipulator(VOxSelection::Face, selection) {}

    bool StartDialog(VOxGraphicsContext* context, PkGePoint3d* point) override;
};

class QVxSketchTextManipulator : public QVxPreviewManipulator
{
public:
    // The hot points go around the box from its lower left corner, over the upper left one.
    QVxSketchTextManipulator(const TQuRef<KYxString>& text, uint32_t hotPoint, VOxSelection* selection);

    bool StartDialog(VOxGraphicsContext* context, PkGePoint3d* point) override;
    VOxSelection::EClass GetClass() const override { return VOxSelection::Annotation; }
    uint32_t GetPromptCursor() override;

protected:
    bool MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context) override;
    void MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to) override;
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;

private:
    std::vector<PkGePoint3d> GetOutline() const;

    TQuRef<KYxString> m_text;
    uint32_t m_hotPoint;
    PkGePoint3d m_low, m_high; // the corners of the box
    bool m_hasMoved = false;
};
