// Records a view: each call writes a frame, while the caller changes the view. Frames aren't compressed.
#pragma once

#include "MFC/String.h"

#include <memory>

class AviFile;
class VOxSceneView;

// Copies record into the same file; the last one closes it.
class QVxWriteAVIFile
{
public:
    QVxWriteAVIFile(const CString& file, VOxSceneView* view, bool withCaptions);

    void SetRate(int framesPerSecond) { m_rate = framesPerSecond; }

    bool OpenAVIFile();
    // All frames are as large as the first one. Captions need one in the first frame. A failure closes the file.
    bool WriteAVIFile(const CString* caption = nullptr);
    bool CloseAVIFile(); // whether everything is in the file

private:
    struct Recording;

    bool Begin(const CString* caption);
    bool WriteCaption(const CString& caption);

    CString m_name;
    VOxSceneView* m_view; // not owned
    bool m_withCaptions;
    int m_rate = 15;
    std::shared_ptr<Recording> m_recording; // null: closed
};
