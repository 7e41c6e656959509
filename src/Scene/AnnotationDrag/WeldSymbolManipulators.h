// What can be dragged of symbols that belong to welds of the model.
#pragma once

#include "Scene/AnnotationDrag/3daManipulators.h"

// The place at which such a symbol points: it slides along the seams of its welds, which are shown meanwhile.
class QVxWeldSymbolAnchorPointManipulator : public QVx3daAnchorPointManipulator
{
public:
    QVxWeldSymbolAnchorPointManipulator(VOxSelection* selection, const TQuRef<QVx3DAnnotationNode>& node,
                                        VOxSelection::EClass rank);

protected:
    bool Move(const PkGeLine3d& ray) override;
    void AddGuides(VOxDisplayList& list) const override;

private:
    std::vector<PkGeLineSeg3d> GetSeams() const;
};

// The symbol itself, at the end of its leader.
class QVxWeldSymbolOriginPointManipulator : public QVx3daRootPointManipulator
{
public:
    QVxWeldSymbolOriginPointManipulator(VOxSelection* selection, const TQuRef<QVx3DAnnotationNode>& node,
                                        VOxSelection::EClass rank);
};
