// How a design view shows the annotations of its document.
#pragma once

#include "ZOSrv/Representation.h"
#include "tqu/Database.h"

class ZEx3daView
{
public:
    explicit ZEx3daView(const TQuRef<ZOxDesignView>& view) : m_view(view) {} // empty: the document as it is without one

    static ZEx3daView OfActiveView(const TQuDatabase& database);

    bool HasOwnScale() const { return m_view && m_view->GetAnnotationScale() > 0; } // it isn't the default one
    double GetScale() const { return HasOwnScale() ? m_view->GetAnnotationScale() : 1; }
    double GetEnlargement() const { return 1 / GetScale(); } // at 1:2 they are twice as large, so that they can be read

    // --- For other modules
    const TQuRef<ZOxDesignView>& GetDesignView() const { return m_view; }

private:
    TQuRef<ZOxDesignView> m_view;
};
