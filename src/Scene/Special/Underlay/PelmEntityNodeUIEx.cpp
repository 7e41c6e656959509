// Makes what underlaid drawings show pickable.
#include "QvSrv/Document/DrawingInterfaces.h"
#include "Scene/Special/Underlay/PelmEntityNodeSelector.h"

namespace {
class QVxPelmEntityNodeUIEx : public QVxPelmEntityNode::Extra
{
public:
    void SetSelector(VOxDisplayListNode& node) override
    {
        if (node.GetSelector())
            return;
        auto& drawing = static_cast<QVxPelmEntityNode&>(node);
        switch (drawing.GetPelmNodeType()) {
        case QVxPelmEntityNode::OfDrawing:
            if (auto* util = TQu::StaticInterfaceSet().Find<QOxDrawingUIUtil>(JAxGuidForQOxDrawingUIUtil))
                util->SetSelector(drawing);
            break;
        case QVxPelmEntityNode::Underlay:
            node.SetSelector(std::make_unique<QVxPelmEntityNodeSelector>(TQuRef<QVxPelmEntityNode>(&drawing)));
            break;
        }
    }
};

const QVxPelmEntityNodeUIEx s_drawingExtension;
} // namespace
