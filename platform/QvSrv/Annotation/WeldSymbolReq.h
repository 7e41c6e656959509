// Repeats on a weld symbol of the model what the user has done with its copy in a dialog.
#pragma once

#include "KU/ObjectEditRecord.h"
#include "ZOSrv/ChangeRequest.h"
#include "Ze/Annotation/3DAnnotation.h"

#include <vector>

class QVxEditWeldSymbolReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxEditWeldSymbolReq)

public:
    QVxEditWeldSymbolReq();
    QVxEditWeldSymbolReq(const TQuRef<ZEx3DAnnotation>& annotation, const KUxObjectEditRecords& records);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<ZEx3DAnnotation> m_annotation;
    std::vector<KUxObjectEditRecord> m_records;
};
