/*
 * Keeps the choices for the current 3D print in one shared instance, and works out from them the
 * translator, the preview document, the facet count and the file size. The size is a stored
 * result: after another file type, component or set of bodies it stays old until CalculateFileSize
 * runs again.
 */
#include "QvSrv/Print/3DPrintContext.h"

#include "QvSrv/Print/DataManager.h"
#include "ZOSrv/App.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Util.h"

#include <stdexcept>

QVx3DPrintContext* QVx3DPrintContext::Get()
{
    static QVx3DPrintContext context;
    return &context;
}

QVx3DPrintContext::Document::Document(ZOxSceneDoc* document)
    : m_document(document), m_serial(document ? document->GetSerial() : 0)
{
}

ZOxSceneDoc* QVx3DPrintContext::Document::Get() const
{
    // The serial number is asked, not the document, whose memory may be gone by now.
    return m_document && SerialNumber::IsAlive(m_serial) ? m_document : nullptr;
}

void QVx3DPrintContext::ResetMe()
{
    // Only the job's choices go back to their defaults; the documents, the component index and the
    // drawing style stay.
    m_isJob = false;
    m_job = {};
}

void QVx3DPrintContext::ForgetOthers(const ZOxSceneDoc* document)
{
    // A closed original reads as null, so any living document ends the job then.
    if (document != GetOriginalDoc())
        ResetMe();
}

std::map<std::wstring, std::wstring> QVx3DPrintContext::GetFileTypeInfoMap() const
{
    std::map<std::wstring, std::wstring> types;
    for (const ZOxTranslatorData* each :
         ZOxAppletManager::GetAppletManager()->FindTranslators(std::mem_fn(&ZOxTranslatorData::PrintsIn3D)))
        types.emplace(each->TranslatorFilter(), each->TranslatorExtensions());
    return types;
}

std::wstring QVx3DPrintContext::GetInterString(const std::wstring& fileType) const
{
    const auto types = GetFileTypeInfoMap();
    const auto found = types.find(fileType);
    return found == types.end() ? std::wstring() : found->second;
}

std::wstring QVx3DPrintContext::GetPreviewExtension() const
{
    const auto types = GetFileTypeInfoMap();
    const std::wstring selected = GetInterString(m_job.fileType);
    // Without a known choice the first type in the map's sorted order is taken.
    return !selected.empty() || types.empty() ? selected : types.begin()->second;
}

ZOxSceneDoc* QVx3DPrintContext::CreatePreviewDocNoSketch()
{
    try {
        m_preview = ZOxUtil::GetApp()->NewHiddenDocument(kPreviewDocument);
    } catch (const std::runtime_error&) {
        m_preview = nullptr;
    }
    return GetPreviewDoc();
}

uint32_t QVx3DPrintContext::GetFacetsNum() const
{
    const QVxDataManager& manager = *QVxDataManager::Instance();
    const auto components = manager.GetInstance(GetOriginalDoc(), manager.GetOutputStructure());
    // Without data for the original document the list is empty, so the index test also covers that
    // case and gives 0.
    return m_component < components.size() ? manager.CountFacets(components[m_component]) : 0;
}

void QVx3DPrintContext::CalculateFileSize()
{
    const auto* translator =
        ZOxAppletManager::GetAppletManager()->GetTranslatorExtensionFromFileExt(GetPreviewExtension());
    // Held at the largest 32-bit number instead of wrapping: 5,000,000,000 bytes become
    // 4,294,967,295.
    m_fileSize = translator ? uint32_t(std::min<uint64_t>(translator->GetFileSize(GetFacetsNum()), UINT32_MAX)) : 0;
}
