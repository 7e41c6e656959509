/*
 * Keeps the XML description of a model for documents that can't show it, and draws a message in
 * their views instead. Describe takes the XML from a waiting private event and files it under the
 * document's serial number. Explain hangs an observer on a view, which asks Find at each drawing
 * whether there is something to explain. The command for a base view calls Describe too, then
 * refreshes the views.
 */
#include "LaterDocuments.h"

#include "Command/Document/ModelViews/Resources.h"
#include "JAx/Message.h"
#include "Jo/TextLayout.h"
#include "Resources.h"
#include "VO/SceneView.h"
#include "ZOSrv/PrivateEventQueueMgr.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/DocCmd.h"

#include <map>

namespace {
std::map<uint64_t, KUxXmlElement>& Descriptions() // by the serial numbers of the documents
{
    static std::map<uint64_t, KUxXmlElement> descriptions;
    return descriptions;
}

// What stands in the middle of a document that would show a model.
class Explanation : public VOxSceneViewObserver
{
public:
    explicit Explanation(VOxSceneView& view) : m_view(view) { view.AddTransientObserver(this); }

    void OnRenderScene(VOxGraphicsContext& context) override
    {
        // Asked anew each time, so a description that comes after Explain still brings up the
        // text.
        if (!LaterDocuments::Find(*m_view.GetDocument()))
            return;
        const std::wstring text = JAx::LoadJAxMessage(MSG_NO_MODEL_VIEWS);
        const JOxTextStyle style{.height = 16};
        const SIZE size = JOxTextLayout(text, style).GetSize();
        // Half its width to the left centres the text on the camera's target: one of 200 starts at
        // -100.
        context.GetDrawTarget()->DrawText(context.GetCamera()->GetTarget(), -size.cx / 2.0, 0, text, style);
    }
    // The map owns this object, so erasing the entry destroys it: nothing may touch the members
    // afterwards.
    void OnViewDestroy() override { All().erase(&m_view); }

    static std::map<VOxSceneView*, std::unique_ptr<Explanation>>& All()
    {
        static std::map<VOxSceneView*, std::unique_ptr<Explanation>> all;
        return all;
    }

private:
    VOxSceneView& m_view;
};

// The library starts it to have a view made.
class BaseViewCommand : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using ZOxDocCmd::ZOxDocCmd;

    void OnActivate() override
    {
        LaterDocuments::Describe(*GetDocument(), L"CreateDrawingViewCMDPrePopulate");
        GetDocument()->UpdateAllViews();
    }
};

BEGIN_MESSAGE_MAP(BaseViewCommand, ZOxDocCmd)
ON_COMMAND(ID_DRAWING_BASE_VIEW, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DRAWING_BASE_VIEW, OnUpdateCommand)
END_MESSAGE_MAP()
} // namespace

void LaterDocuments::Describe(const ZOxSceneDoc& document, std::wstring_view event)
{
    KUxXmlElement description;
    // When no event waits, or xml() refuses its text, the document keeps the description that it
    // had.
    if (const auto waiting = KAxUtil::GetPrivateEventQueueMgr()->GetPrivateEvent(event);
        waiting && description.xml(waiting->text))
        Descriptions()[document.GetSerial()] = description;
}

const KUxXmlElement* LaterDocuments::Find(const ZOxSceneDoc& document)
{
    const auto found = Descriptions().find(document.GetSerial());
    return found == Descriptions().end() ? nullptr : &found->second;
}

void LaterDocuments::Explain(VOxSceneView& view)
{
    Explanation::All()[&view] = std::make_unique<Explanation>(view);
}

std::unique_ptr<ZOxCommand> LaterDocuments::MakeBaseViewCommand(ZOxSceneDoc* drawing)
{
    return std::make_unique<BaseViewCommand>(drawing, true);
}
