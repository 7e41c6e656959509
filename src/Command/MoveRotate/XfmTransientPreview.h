// What a triad or an object is going to look like, shown over the scene while it is dragged.
#pragma once

#include "QvSrv/Triad/XfmTriadNode.h"
#include "Scene/Edit/TransientPreview.h"

// A triad that fades but for the hot zone. Its place is in coordinates that the matrix leads to the scene.
std::unique_ptr<QVx3dXfmTransientPreview> Make3dXfmTriadPreview(QVx3dXfmTriadNode::EHotZone zone,
                                                                const PkGeMatrix3d& triad, const PkGeMatrix3d& toScene);
// Something of the edited part once more, at another place in the part.
std::unique_ptr<QVx3dXfmTransientPreview> Make3dXfmObjectPreview(const TQuRef<VOxDisplayList>& object,
                                                                 const PkGeMatrix3d& place);
