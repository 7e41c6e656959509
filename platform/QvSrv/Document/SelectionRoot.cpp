#include "QvSrv/Document/SelectionRoot.h"

#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "QvVoObjects/Assembly/AssmNode.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/SceneDoc.h"

namespace {
class SelectionRoot : public QOxSelectionRoot, public TQuInterface
{
public:
    explicit SelectionRoot(ZOxSceneDoc* document) : TQuInterface(document->GetTQuDb(), JAxGuidForQOxSelectionRoot) {}

    void GetFilePath(const SmartPtr<ZOxSelection>& selection, std::wstring& path) const override
    {
        const auto whole = DynamicCast<QVxDocSelection>(selection);
        const auto part = DynamicCast<QIxPartSelection>(selection);
        if (const ZOxSceneDoc* document = whole  ? whole->GetSceneDoc()
                                          : part ? KAxDocUtil::DocumentOf(part->GetComponent())
                                                 : nullptr)
            path = document->GetPathName();
        else if (const auto missing = DynamicCast<WOxOccurrenceSelection>(selection))
            path = missing->GetInstance() ? missing->GetInstance()->GetFile() : std::wstring();
    }
};

const ZOxDocumentPart s_selectionRootPart([](ZOxSceneDoc& document) {
    return std::make_unique<SelectionRoot>(&document);
});
} // namespace
