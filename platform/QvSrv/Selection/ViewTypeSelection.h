// Selections that were made in a view that shows only a part of the scene.
#pragma once

#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/LoopSelection.h"
#include "QvSrv/Selection/Part/VertexSelection.h"

// Adds to a selection of some kind the view it was made in. The kind must have a virtual
// SpecialDisplayFilter, or the override doesn't compile.
template <class Selection> class QIxViewTypeSelection : public Selection
{
public:
    // The view comes first; the rest goes to the kind's constructor as const references, so
    // nothing can be moved into it.
    template <class... Arguments>
    QIxViewTypeSelection(const JAxGUID& view, const Arguments&... arguments) : Selection(arguments...), m_view(view)
    {
    }

    JAxGUID SpecialDisplayFilter() const override { return m_view; }

private:
    JAxGUID m_view;
};

using QIxViewTypeFaceSelection = QIxViewTypeSelection<QIxFaceSelection>;
using QIxViewTypeEdgeSelection = QIxViewTypeSelection<QIxEdgeSelection>;
using QIxViewTypeVertexSelection = QIxViewTypeSelection<QIxVertexSelection>;
using QIxViewTypeLoopSelection = QIxViewTypeSelection<QIxLoopSelection>;
