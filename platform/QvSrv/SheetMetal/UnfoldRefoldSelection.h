// Selections of the entries of features that lay a part of sheet metal flat and fold it again.
#pragma once

#include "QvSrv/Selection/Part/FeatureSelection.h"

class ZUxUnfoldRefoldSelection : public QIxBrowserCollectorSelection
{
    DECLARE_SELECTION(QIxBrowserCollectorSelection)

public:
    using QIxBrowserCollectorSelection::QIxBrowserCollectorSelection;
};
