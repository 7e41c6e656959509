/*
 * Manages a list of environments, each with an XML description and a picture in a folder of its
 * own. The list is read from the folder in the display preferences, and read again only when that
 * setting changes. A source loads its picture and surroundings when they are first asked for.
 * Pointers to sources hold until the source is removed or the list is read again, so they
 * shouldn't be kept for long.
 */
#include "ZOSrv/IBLMgr.h"

#include "JAxShared/XmlElement.h"
#include "Jo/ImageDesc.h"
#include "Jo/ImageProvider.h"
#include "KU/StylesCollection.h"
#include "Windows/System/Path.h"
#include "ZOSrv/Preferences/Preferences.h"

#include <filesystem>

namespace fs = std::filesystem;

// --- The description -------------------------------------------------------------------------------------------------

namespace {
constexpr wchar_t kDescription[] = L"Environment";

// A free text comes back unchanged. If "Sky" and "Sky2" are taken, the result is "Sky3", as the
// number is always put behind the original text.
std::wstring MakeUnique(const std::wstring& text, const std::function<bool(const std::wstring&)>& isTaken)
{
    std::wstring unique = text;
    for (int number = 2; isTaken(unique); ++number)
        unique = text + std::to_wstring(number);
    return unique;
}

bool AreSame(const std::wstring& one, const std::wstring& other)
{
    return ZOxStylesCollection::CaseInsensitiveCompare(one, other) == 0;
}
} // namespace

void ZOxIBLSource::SetImage(const std::wstring& folder, const std::wstring& path)
{
    m_folder = folder;
    m_imagePath = path;
    // Both were made from the old image and have to be loaded again.
    m_surroundings.reset();
    m_picture.reset();
}

void ZOxIBLSource::SetDimension(int width, int height)
{
    m_width = width;
    m_height = height;
}

bool ZOxIBLSource::SaveInstanceToXml(const std::wstring& path) const
{
    KUxXmlElement element(kDescription);
    element[L"Id"] = m_id;
    element[L"Name"] = m_name;
    // Only the file name is written, so the folder can be moved as a whole. LoadInstanceFromXml
    // looks for the picture next to the description.
    element[L"Image"] = FromPath(ToPath(m_imagePath).filename());
    element[L"Width"] = std::to_wstring(m_width);
    element[L"Height"] = std::to_wstring(m_height);
    // One decimal is kept, so 1.26 comes back as 1.3.
    element[L"Exposure"] = FormatText(L"%.1f", {double(m_exposure)});
    element[L"SkyBox"] = m_usesSkyBox ? L"1" : L"0";
    element[L"ToneMapping"] = m_usesToneMapping ? L"1" : L"0";
    return element.save(path);
}

std::unique_ptr<ZOxIBLSource> ZOxIBLSource::LoadInstanceFromXml(const std::wstring& path)
{
    KUxXmlElement element;
    // Without an ID the source couldn't be looked up, so it's refused like a file of another kind.
    // A missing name is accepted.
    if (!element.load(path) || element.GetName() != kDescription || element.attribute_value(L"Id").empty())
        return nullptr;
    const auto number = [&](const wchar_t* name) {
        // Text that isn't a number gives 0, which means no size, a neutral exposure, or a switch
        // that is off.
        return std::wcstod(element.attribute_value(name).c_str(), nullptr);
    };
    auto source = std::make_unique<ZOxIBLSource>(element.attribute_value(L"Id"), element.attribute_value(L"Name"));
    const fs::path folder = ToPath(path).parent_path();
    // The picture is in the same folder, whatever the description says.
    source->SetImage(FromPath(folder / ""), FromPath(folder / ToPath(element.attribute_value(L"Image")).filename()));
    // Limited before the cast, because converting a double beyond the range of int is undefined.
    // 5e9 becomes 1000000.
    source->SetDimension(static_cast<int>(std::clamp(number(L"Width"), 0.0, 1e6)),
                         static_cast<int>(std::clamp(number(L"Height"), 0.0, 1e6)));
    source->SetExposureBase(static_cast<float>(std::clamp(number(L"Exposure"), -16.0, 16.0)));
    source->UseSkyBox(number(L"SkyBox") != 0);
    source->UseToneMapping(number(L"ToneMapping") != 0);
    return source;
}

const JOxSurroundings& ZOxIBLSource::GetSurroundings() const
{
    if (!m_surroundings) {
        JOxImageDesc image;
        image.Load(m_imagePath);
        m_surroundings = image.GetSurroundings();
        // Exposure counts in powers of two: 1 doubles the colors, -1 halves them, and 0 leaves
        // them. It's already contained in the stored result, which is computed only once per
        // image.
        for (JOxColor& side : m_surroundings->sides)
            for (float* channel : {&side.red, &side.green, &side.blue})
                *channel *= std::exp2(m_exposure);
    }
    return *m_surroundings;
}

std::shared_ptr<const JOxImageDesc> ZOxIBLSource::GetPicture() const
{
    // Only a weak pointer is kept, so the picture is freed when its last user lets go, and loaded
    // again on the next call. A failure isn't remembered either, and the next call tries again.
    if (std::shared_ptr<const JOxImageDesc> known = m_picture.lock())
        return known;
    const auto picture = std::make_shared<JOxImageDesc>();
    if (!picture->Load(m_imagePath))
        return nullptr;
    m_picture = picture;
    return picture;
}

// --- All environments ------------------------------------------------------------------------------------------------

std::wstring ZOxIBLMgr::s_defaultFolder;

ZOxIBLMgr* ZOxIBLMgr::Get()
{
    static ZOxIBLMgr manager;
    return &manager;
}

const ZOxIBLMgr::Sources& ZOxIBLMgr::GetIBLSourceList()
{
    const std::wstring folder = VOxDisplayPreferences::GetDisplayPreferences()->GetIBLEnvironmentDir();
    if (folder == m_folder)
        return m_sources;
    // Has to be set before the sources are read: the loop below calls GetIBLSource, which comes
    // back here, and would otherwise start reading again without end.
    m_folder = folder;
    m_sources.clear();
    std::vector<fs::path> descriptions;
    std::error_code error;
    // With the error code, a missing folder or a plain file among the environments gives an empty
    // loop instead of an exception.
    for (const auto& environment : fs::directory_iterator(ToPath(folder), error))
        for (const auto& file : fs::directory_iterator(environment.path(), error))
            if (file.path().extension() == ".xml")
                descriptions.push_back(file.path());
    // Directories are listed in no particular order. Sorting makes the list the same each time,
    // and of two descriptions with the same ID the first path wins.
    std::ranges::sort(descriptions);
    for (const fs::path& path : descriptions)
        if (auto source = ZOxIBLSource::LoadInstanceFromXml(FromPath(path)); source && !GetIBLSource(source->GetID()))
            m_sources.push_back(std::move(source));
    return m_sources;
}

ZOxIBLSource* ZOxIBLMgr::GetIBLSource(const std::wstring& id)
{
    const Sources& sources = GetIBLSourceList();
    const auto found = std::ranges::find_if(sources, [&](const auto& source) { return AreSame(source->GetID(), id); });
    return found == sources.end() ? nullptr : found->get();
}

std::wstring ZOxIBLMgr::GetIBLSourceDirectory(const std::wstring& id)
{
    const ZOxIBLSource* source = GetIBLSource(id);
    return source ? source->GetFolder() : std::wstring();
}

ZOxIBLSource* ZOxIBLMgr::AddIBLSource(std::unique_ptr<ZOxIBLSource> source)
{
    // Brings the list up to date first. Otherwise the next look-up might notice another folder and
    // clear the list, together with the source just added. The ID isn't checked here;
    // GetUniqueIBLID gives a free one.
    GetIBLSourceList();
    return m_sources.emplace_back(std::move(source)).get();
}

bool ZOxIBLMgr::RemoveIBLs(const std::vector<std::wstring>& ids)
{
    std::error_code error;
    for (const std::wstring& id : ids)
        if (const ZOxIBLSource* source = GetIBLSource(id)) {
            std::error_code failed;
            fs::remove_all(ToPath(source->GetFolder()), failed);
            // One failure is enough for the result, and a later success doesn't hide it. Unknown
            // IDs are skipped and don't count as failures.
            error = failed ? failed : error;
            // Compared by address, as the entry itself is meant. It leaves the list even if its
            // folder couldn't be deleted.
            std::erase_if(m_sources, [&](const auto& each) { return each.get() == source; });
        }
    return !error;
}

std::wstring ZOxIBLMgr::GetUniqueIBLID(const std::wstring& id)
{
    return MakeUnique(id, [this](const std::wstring& text) { return GetIBLSource(text) != nullptr; });
}

std::wstring ZOxIBLMgr::GetUniqueIBLName(const std::wstring& name)
{
    return MakeUnique(name, [this](const std::wstring& text) {
        return std::ranges::any_of(GetIBLSourceList(),
                                   [&](const auto& source) { return AreSame(source->GetName(), text); });
    });
}

Image VOxBridgeUtility::GetIblEnvironmentThumbnail(const std::wstring& id)
{
    const std::wstring folder = ZOxIBLMgr::Get()->GetIBLSourceDirectory(id);
    // An unknown ID gives an empty folder. Joined with the file name, it would lead to the current
    // directory, so an empty image is returned instead.
    return folder.empty() ? Image() : JOxImageUtils::ReadImageFile(ToPath(folder) / ToPath(kThumbnail));
}
