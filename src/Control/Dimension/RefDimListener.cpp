#include "Control/Dimension/RefDimListener.h"

#include "Control/Dimension/RVECTouchHandlers.h"
#include "ZOSrv/EditContext.h"
#include "ZOUI/Command/DocCmd.h"

QVxRefDimListener::QVxRefDimListener(std::unique_ptr<QVxRefHandler> handler, const ZOxDocCmd* command)
    : QVxRefListener(std::move(handler))
{
    QVxRVECTouchProcessor::TouchHandlerFilter(GetFilter(), false);
    if (ZOxEditContext* context = command ? command->GetEditContext() : nullptr)
        context->CompleteFilter(&GetFilter());
}
