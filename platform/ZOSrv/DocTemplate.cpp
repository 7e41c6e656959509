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
    };
    return kTemplates;
}

std::wstring ZOxDocTemplate::GetFileFilter(std::initializer_list<int> types, uint32_t nameOfAll)
{
    std::wstring lines, all;
    for (const ZOxDocTemplate& each : GetAll()) {
        if (std::ranges::find(types, each.type) == types.end())
            continue;
        const std::wstring pattern = std::wstring(L"*") + each.extension;
        lines += JAx::LoadJAxMessage(each.m_filterName) + L"|" + pattern + L"|";
        all += (all.empty() ? L"" : L";") + pattern;
    }
    return types.size() > 1 ? JAx::LoadJAxMessage(nameOfAll) + L"|" + all + L"|" + lines : lines;
}

bool ZOxDocTemplate::GetDocString(CString& text, DocStringIndex index) const
{
    text = index == filterName ? JAx::LoadJAxMessage(m_filterName) : extension;
    return !text.IsEmpty();
}
