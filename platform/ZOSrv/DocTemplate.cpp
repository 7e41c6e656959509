#include "ZOSrv/DocTemplate.h"

#include "JAx/Message.h"
#include "ZOSrv/Resources.h"

std::span<const ZOxDocTemplate> ZOxDocTemplate::GetAll()
{
    static constexpr ZOxDocTemplate kTemplates[] = {
        {L".qpk", QOxDocument::PartDocument, ZOxDocSubType::kPart, MSG_ZO_PART_FILES},
        {L".qmb", QOxDocument::AssemblyDocument, ZOxDocSubType::kAssembly, MSG_ZO_ASSEMBLY_FILES},
        {L".qdv", QOxDocument::DrawingDocument, ZOxDocSubType::kDrawing, MSG_ZO_DRAWING_FILES},
        {L".qpx", QOxDocument::PresentationDocument, ZOxDocSubType::kPresentation, MSG_ZO_PRESENTATION_FILES},
        {L".qv", QOxDocument::PartDocument, ZOxDocSubType::kPart, 0}, // of older files, also for assemblies
    };
    return kTemplates;
}

bool ZOxDocTemplate::GetDocString(CString& text, DocStringIndex index) const
{
    text = index != filterName ? std::wstring(extension)
           : m_filterName      ? JAx::LoadJAxMessage(m_filterName)
                               : std::wstring(); // no new files have the name
    return !text.IsEmpty();
}
