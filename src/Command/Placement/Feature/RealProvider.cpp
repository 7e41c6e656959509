#include "Command/Placement/Feature/RealProvider.h"

#include "Command/Placement/Feature/GeometryProviders.h"
#include "Command/Placement/Feature/ProviderCoordinator.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "QvSrv/Placement/TooformUtil.h"
#include "ZOUI/MainFrame.h"
#include "ZOUI/Util.h"

BEGIN_MESSAGE_MAP(QVxRealProvider, QVxInterfaceProvider)
ON_COMMAND_MESSAGE(34615, OnEditWantsController)
END_MESSAGE_MAP()

QVxRealProvider::~QVxRealProvider() = default;

YUxEventTarget* QVxRealProvider::OnActivate()
{
    if (!m_valueEntry)
        m_valueEntry = std::make_unique<QVxRVECController>();
    if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow())
        frame->SetMessageText(GetElementCtx()->Prompt());
    SetElementActive(true);
    Highlight(true);
    return nullptr;
}

void QVxRealProvider::OnTerminate(int64_t)
{
    m_valueEntry = nullptr;
    SetElementActive(false);
    Highlight(false);
}

ZOxState* QVxRealProvider::OnNextState(ZOxState* finished)
{
    return finished && finished == m_valueEntry.get() ? nullptr : m_valueEntry.get();
}
