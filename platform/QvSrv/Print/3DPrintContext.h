// What the user prints in 3D, and how: it lasts from the first choice until the print job is over, while dialogs and
// the preview come and go.
#pragma once

#include "MFC/String.h"

#include <cstdint>
#include <map>
#include <string>

class ZOxSceneDoc;

// How large the print becomes. Lengths are centimetres.
struct ScalingData
{
    double scale = 1;
    double sizeX = 0, sizeZ = 0, sizeY = 0;      // of what is printed, before it is scaled
    CString lengthText, widthText, heightText{}; // as the user has typed them
    bool isSet = false;
};

class QVx3DPrintContext
{
public:
    static QVx3DPrintContext* Get();

    // The type of the preview's document; only the application makes such ones.
    static constexpr int kPreviewDocument = 16;

    // --- The print job
    bool UseMe() const { return m_isJob; } // the user has chosen something
    void SetUseMe() { m_isJob = true; }
    void ResetMe();                                 // the job is over
    void ForgetOthers(const ZOxSceneDoc* document); // a job for another document, whose end nobody has seen
    enum EWorkFlow
    {
        PrintService,
        SaveCopyAs, // the preview was opened from there
        Other,
    };
    EWorkFlow GetWorkFlowFlag() const { return m_job.workFlow; }
    void SetWorkFlowFlag(EWorkFlow workFlow) { m_job.workFlow = workFlow; }

    // What printers read, as the user sees it, with the ends of such files' names.
    std::map<std::wstring, std::wstring> GetFileTypeInfoMap() const;
    std::wstring GetInterString(const std::wstring& fileType) const; // ".stl"; empty for an unknown type
    const std::wstring& GetSelectedFileType() const { return m_job.fileType; }
    void SetSelectedFileType(const std::wstring& type) { m_job.fileType = type; }

    bool PrintSelected() const { return m_job.printsSelected; } // otherwise all that can be seen
    void SetPrintSelected(bool selected) { m_job.printsSelected = selected; }
    const ScalingData& GetScalingData() const { return m_job.scaling; }
    void SetScalingData(const ScalingData& scaling) { m_job.scaling = scaling; }
    bool IsMeshExportFor3dPrint() const { return m_job.exportsMeshes; } // otherwise a copy has the model's own size
    void SetMeshExportFor3dPrint(bool exports) { m_job.exportsMeshes = exports; }

    // --- Documents. Null when there is none, or it was closed.
    ZOxSceneDoc* GetOriginalDoc() const { return m_original.Get(); }
    void SetOriginalDoc(ZOxSceneDoc* document) { m_original = document; }
    ZOxSceneDoc* GetPreviewDoc() const { return m_preview.Get(); }
    void ClearPreviewDoc() { m_preview = nullptr; }
    ZOxSceneDoc* CreatePreviewDocNoSketch(); // with nothing in it yet; null when it can't be made

    // --- The preview shows one component, which is a file, at a time
    uint32_t GetCompIndex() const { return m_component; }
    void SetCompIndex(uint32_t index) { m_component = index; }
    uint32_t GetCompPageNum() const { return m_componentCount; }
    void SetCompPageNum(uint32_t count) { m_componentCount = count; }
    void SetTotalFiles(uint32_t count) { m_fileCount = count; }

    // --- How it is drawn
    enum EShowStyle : uint8_t
    {
        ShowEdges = 1, // beside the mesh that is shown
        NewMesh = 2,
        NewMeshWithEdges = 3,
        HideEdges = 4,
    };
    EShowStyle GetShowStyle() const { return m_showStyle; }
    void SetShowStyle(EShowStyle style) { m_showStyle = style; }
    bool IsMeshEdgeVisible() const { return m_showsEdges; }
    void SetMeshEdgeVisibility(bool visible) { m_showsEdges = visible; }
    bool IsMeshFaceVisible() const { return m_showsFaces; }
    void SetMeshFaceVisibility(bool visible) { m_showsFaces = visible; }
    std::wstring GetPreviewExtension() const; // whose translator draws it

    // --- What the translator's options have changed
    bool GetReDrawPreviewImageFlag() const { return m_redraws; }
    void SetReDrawPreviewImageFlag(bool redraws) { m_redraws = redraws; }
    bool GetHomeViewFlag() const { return m_fitsView; } // it looks so different that the view has to fit it
    void SetHomeViewFlag(bool fits) { m_fitsView = fits; }
    bool GetFileStrctrChgFlag() const { return m_isOtherStructure; } // other components than before
    void SetFileStrctrChgFlag(bool isOther) { m_isOtherStructure = isOther; }

    // --- The file of the component that is shown
    uint32_t GetFacetsNum() const;
    void CalculateFileSize();
    uint32_t GetFileSize() const { return m_fileSize; } // bytes

    // --- For other modules
    uint32_t GetTotalFiles() const { return m_fileCount; } // a component may be printed several times

private:
    // Knows when the document is gone.
    class Document
    {
    public:
        Document(ZOxSceneDoc* document = nullptr);
        ZOxSceneDoc* Get() const;

    private:
        ZOxSceneDoc* m_document;
        uint64_t m_serial;
    };

    struct Job
    {
        EWorkFlow workFlow = PrintService;
        std::wstring fileType{};
        bool printsSelected = false;
        ScalingData scaling{};
        bool exportsMeshes = false;
    };

    bool m_isJob = false;
    Job m_job;
    Document m_original, m_preview;
    uint32_t m_component = 0, m_componentCount = 0, m_fileCount = 0, m_fileSize = 0;
    EShowStyle m_showStyle = NewMesh;
    bool m_showsEdges = false, m_showsFaces = true;
    bool m_redraws = false, m_fitsView = false, m_isOtherStructure = false;
};
