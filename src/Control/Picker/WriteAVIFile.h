// Records a view: each call writes a frame, while the caller changes the view. Frames aren't compressed.
#pragma once

#include "MFC/AviOptions.h"
#include "MFC/String.h"

#include <memory>

class VOxSceneView;
struct BITMAPINFOHEADER;

// Copies record into the same file; the last one closes it.
class QVxWriteAVIFile
{
public:
    QVxWriteAVIFile(const CString& file, VOxSceneView* view, bool withCaptions);

    void SetRate(int framesPerSecond) { m_rate = framesPerSecond; }
    // Without options, which stay the caller's, the user is asked.
    void SetCompressorOptions(const AVICOMPRESSOPTIONS* options) { m_options = options; }
    // Those of a common compressor, or what the user chooses. Null: the user cancelled.
    static std::unique_ptr<AVICOMPRESSOPTIONS> GetCompressorOptions(bool useDefault);

    bool OpenAVIFile();
    // All frames are as large as the first one. Captions need one in the first frame. A failure closes the file.
    bool WriteAVIFile(const CString* caption = nullptr);
    bool CloseAVIFile(); // whether everything is in the file

    // --- For other modules
    void SetParentWindow(HWND parent) { m_parent = parent; } // of the question for the compressor

private:
    struct Recording;

    bool Begin(const BITMAPINFOHEADER& frame, bool hasCaptions);
    bool WriteFrame(const CString& caption);

    CString m_name;
    VOxSceneView* m_view; // not owned
    HWND m_parent = nullptr;
    bool m_withCaptions;
    int m_rate = 15;
    const AVICOMPRESSOPTIONS* m_options = nullptr; // not owned
    std::shared_ptr<Recording> m_recording;        // null: closed
};
