// What may be picked of point clouds.
#pragma once

#include "QvSrv/Mesh/PointCloudSelection.h"
#include "Scene/Selector/FilterItem.h"

class ZOxSceneDoc;

class QVxPointCloudFilter : public QVxFilterItemFor<QVxPointCloudSelection>
{
public:
    using EType = QVxPointCloudBaseNode::EPointCloudFilterType;

    // Without a document everything of all clouds, otherwise what is of that type in the document. Who measures can
    // pick in other documents than the one that is edited.
    explicit QVxPointCloudFilter(EType type = EType::AnyType, bool isMeasuring = false,
                                 ZOxSceneDoc* document = nullptr);

    EType GetSelType() const { return m_type; }
    bool IsMeasuring() const { return m_isMeasuring; }

protected:
    bool Admits(const QVxPointCloudSelection& selection) override;

private:
    EType m_type;
    bool m_isMeasuring;
    ZOxSceneDoc* m_document; // not owned
};
