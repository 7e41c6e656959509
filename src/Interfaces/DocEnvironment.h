// Tells other modules the colours of a document. It belongs to whoever makes it for the document.
#pragma once

#include "QvSrv/Document/EnvironmentInterfaces.h"

class QVxQOxDocEnvironment : public QOxDocEnvironment, public TQuInterface
{
public:
    explicit QVxQOxDocEnvironment(TQuDatabase& database) : TQuInterface(database, JAxGuidForQOxDocEnvironment) {}

    JOxColor GetHighlightColor(const TQuRefBase& object) const override;
    JOxColor GetBackgroundColor(const TQuRefBase& object) const override;
    JOxColor Get2DSheetBorderColor(const TQuRefBase& object) const override;
};
