// Environments: pictures of everything around the model, by which a view can be lit. Each has a folder of its own in
// the folder that the user's display preferences name, with the picture, a description and a thumbnail.
#pragma once

#include "Jo/Lighting.h"
#include "Windows/Drawing/Image.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class JOxImageDesc;

class ZOxIBLSource
{
public:
    ZOxIBLSource(std::wstring id, std::wstring name) : m_id(std::move(id)), m_name(std::move(name)) {}

    // Empty when the file is no description.
    static std::unique_ptr<ZOxIBLSource> LoadInstanceFromXml(const std::wstring& path);
    bool SaveInstanceToXml(const std::wstring& path) const; // in the source's folder

    const std::wstring& GetID() const { return m_id; } // by which lighting styles name it; case doesn't matter
    const std::wstring& GetName() const { return m_name; }

    const std::wstring& GetFolder() const { return m_folder; } // ends with a separator
    void SetImage(const std::wstring& folder, const std::wstring& path);
    void SetDimension(int width, int height);
    void SetExposureBase(float exposure) { m_exposure = exposure; }
    float GetExposureBase() const { return m_exposure; }
    bool UsesSkyBox() const { return m_usesSkyBox; }
    void UseSkyBox(bool use) { m_usesSkyBox = use; } // its picture can be shown behind the model
    bool UsesToneMapping() const { return m_usesToneMapping; }
    void UseToneMapping(bool use) { m_usesToneMapping = use; } // shows what is brighter than a screen can be

    // Read when somebody asks. What can't be read is black.
    const JOxSurroundings& GetSurroundings() const;
    // Null when it can't be read. Views that show it share it.
    std::shared_ptr<const JOxImageDesc> GetPicture() const;

private:
    std::wstring m_id, m_name;
    std::wstring m_folder, m_imagePath;
    int m_width = 0, m_height = 0;
    float m_exposure = 0;
    bool m_usesSkyBox = true, m_usesToneMapping = true;
    mutable std::optional<JOxSurroundings> m_surroundings;
    mutable std::weak_ptr<const JOxImageDesc> m_picture;
};

class ZOxIBLMgr
{
public:
    using Sources = std::vector<std::unique_ptr<ZOxIBLSource>>;

    static ZOxIBLMgr* Get();

    // Where environments are as long as the user's preferences name no folder. Empty: beside the settings.
    static const std::wstring& GetDefaultFolder() { return s_defaultFolder; }
    static void SetDefaultFolder(const std::wstring& folder) { s_defaultFolder = folder; }

    const Sources& GetIBLSourceList();
    ZOxIBLSource* GetIBLSource(const std::wstring& id);         // null when there is none
    std::wstring GetIBLSourceDirectory(const std::wstring& id); // empty when there is none
    ZOxIBLSource* AddIBLSource(std::unique_ptr<ZOxIBLSource> source);
    bool RemoveIBLs(const std::vector<std::wstring>& ids); // with their folders; false when one couldn't be deleted

    std::wstring GetUniqueIBLID(const std::wstring& id);     // with a number behind it if need be
    std::wstring GetUniqueIBLName(const std::wstring& name); // as users read it

private:
    ZOxIBLMgr() = default;

    static std::wstring s_defaultFolder;
    Sources m_sources;
    std::wstring m_folder; // from which they were read
};

class VOxBridgeUtility
{
public:
    // Of the environment with the id. Empty when there is none.
    static Image GetIblEnvironmentThumbnail(const std::wstring& id);
    static constexpr wchar_t kThumbnail[] = L"Thumbnail.png"; // in the environment's folder
};
