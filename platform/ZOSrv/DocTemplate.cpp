/*
 * Keeps the fixed table of document kinds and builds from it the strings that file prompts and
 * callers ask for. A row whose filter name is 0 has no line of its own in a filter; its extension
 * is added to the lines of parts and assemblies instead. Both string functions test for that 0
 * before they load a message.
 */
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
        {L".qv", QOxDocument::PartDocument, ZOxDocSubType::kPart, 0}, // or an assembly: what it holds tells
    };
    return kTemplates;
}

// Lines follow the order of the table, not that of types. Parts alone give "name|*.qpk;*.qv|";
// parts and assemblies give "nameOfAll|*.qpk;*.qmb;*.qv|" and then one line for each.
std::wstring ZOxDocTemplate::GetFileFilter(std::initializer_list<int> types, uint32_t nameOfAll)
{
    std::wstring lines, all, older;
    for (const ZOxDocTemplate& each : GetAll())
        if (!each.m_filterName)
            older += std::wstring(L";*") + each.extension;
    for (const ZOxDocTemplate& each : GetAll()) {
        if (!each.m_filterName || std::ranges::find(types, each.type) == types.end())
            continue;
        const std::wstring pattern = std::wstring(L"*") + each.extension;
        const bool hasOlder = each.type == QOxDocument::PartDocument || each.type == QOxDocument::AssemblyDocument;
        lines += JAx::LoadJAxMessage(each.m_filterName) + L"|" + pattern + (hasOlder ? older : L"") + L"|";
        all += (all.empty() ? L"" : L";") + pattern;
    }
    return types.size() > 1 ? JAx::LoadJAxMessage(nameOfAll) + L"|" + all + older + L"|" + lines : lines;
}

bool ZOxDocTemplate::GetDocString(CString& text, DocStringIndex index) const
{
    // An index other than filterName yields the extension. The text is overwritten even when the
    // result is false.
    text = index != filterName ? std::wstring(extension)
           : m_filterName      ? JAx::LoadJAxMessage(m_filterName)
                               : std::wstring(); // no new files have the name
    return !text.IsEmpty();
}
