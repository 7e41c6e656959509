// Makes the planes pickable that commands show while they run.
#include "QvSrv/Selection/WorkFeature/TransientWorkplaneSelection.h"
#include "QvVoObjects/WorkFeature/TransientWorkplaneNode.h"
#include "Scene/Work/GripSelector.h"

namespace {
class QVxTransientWorkplaneSelector : public QVxNodeSelector<QVxTransientWorkplaneSelection>
{
public:
    QVxTransientWorkplaneSelector() : QVxNodeSelector(QVxWorkplaneNode::LowerLeftGrip) {}
};

const QVxSelectorNodeUIEx<QVxTransientWorkplaneNode, QVxTransientWorkplaneSelector> s_transientPlanes;
} // namespace
