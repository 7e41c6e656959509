// Records a view with the media runtime of the machine: each call writes a frame, while the caller changes the view.
// Without the runtime nothing opens, and there are no profiles.
#pragma once

#include "Control/Picker/VideoSettings.h"
#include "MFC/String.h"
#include "Windows/System/MediaRuntime.h"

#include <memory>

class VOxSceneView;

class QVxWriteASFFile
{
public:
    QVxWriteASFFile() = default; // only lists profiles
    QVxWriteASFFile(const CString& file, VOxSceneView* view) : m_name(file), m_view(view) {}
    ~QVxWriteASFFile() { CloseASFFile(); }
    QVxWriteASFFile(const QVxWriteASFFile&) = delete;
    QVxWriteASFFile& operator=(const QVxWriteASFFile&) = delete;

    // With the values, or with a profile of the system. False when it is open already.
    bool OpenASFFile(const VIDPROPS* properties, int systemProfile);
    bool WriteASFFile(); // a failure closes the file
    bool CloseASFFile();

    static int GetSystemProfileCount();
    static bool GetSystemProfileInfo(int index, WMProfile& profile); // false: it has no video

    // --- For other modules
    // Of the next recording.
    void SetRate(int framesPerSecond) { m_rate = m_writer ? m_rate : framesPerSecond; }

private:
    struct Released
    {
        template <class Interface> void operator()(Interface* interface) const { interface->Release(); }
    };
    using ProfileManager = std::unique_ptr<IWMProfileManager, Released>;
    using Writer = std::unique_ptr<IWMWriter, Released>;

    static ProfileManager CreateProfileManager();
    static Writer CreateWriter();
    static bool MakeProfile(IWMProfileManager& manager, const VIDPROPS& properties, WMProfile& profile);

    CString m_name;
    VOxSceneView* m_view = nullptr; // not owned
    int m_rate = 5;
    Writer m_writer; // null: closed
    int m_width = 0, m_height = 0;
    int64_t m_frameCount = 0;
};
