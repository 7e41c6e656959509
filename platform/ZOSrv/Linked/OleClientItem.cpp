/*
 * Reads, stores and opens the files and pictures that a document holds. Content is read into a
 * ZOxOleContent, Define copies it into the saved object, and ZOxOleClientItem works on that object
 * as long as it isn't removed. Links take their bytes from the outside file again in UpdateLink.
 * Embedded files go out to a temporary copy through CreateProxy and come back through TakeProxy.
 */
#include "ZOSrv/Linked/OleClientItem.h"

#include "JAx/Message.h"
#include "JAx/String.h"
#include "JAxShared/Util.h"
#include "Jo/ImageProvider.h"
#include "Windows/System/Path.h"
#include "Windows/System/Shell.h"
#include "Windows/System/WholeFile.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Linked/RefdFile.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "ky/Text/PlacedPicture.h"
#include "tqu/Resources.h"
#include "tqu/ValueImpl.h"

#include <fstream>
#include <iterator>

TQU_META_IMPL(ZOxSavedClientItem, TQuIDed)

constinit const JAxGUID ZOxOleClientItem::kPackageClass{0x0003000C, 0, 0, {0xC0, 0, 0, 0, 0, 0, 0, 0x46}};

namespace {
constexpr int kHundredthsPerInch = 2540, kPixelsPerInch = 96;

// A file that can't be opened gives an empty string, the same as an empty file, so callers check
// beforehand that it exists.
std::string ReadContent(const std::wstring& path)
{
    std::ifstream file(ToPath(path), std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

Image ReadPicture(const std::string& content)
{
    return JOxImageUtils::ReadImageFile(std::as_bytes(std::span(content)));
}

std::string ToPng(const Image& image)
{
    const std::vector<std::byte> png = image.ToPng();
    return {reinterpret_cast<const char*>(png.data()), png.size()};
}

std::wstring UpperExtensionOf(const std::wstring& name)
{
    std::wstring extension = FromPath(ToPath(name).extension());
    std::ranges::transform(extension, extension.begin(), [](wchar_t each) { return std::towupper(each); });
    // Drops the dot: "plan.png" gives "PNG", and a name without an extension gives an empty text.
    return extension.empty() ? extension : extension.substr(1);
}
} // namespace

// Fills data with the file's bytes, and image only when the extension is that of a picture. A file
// of another kind succeeds with an empty image, by which Define later tells the two apart. A
// picture that can't be decoded is an error, though data is filled by then.
JAxResult ZOxOleContent::Read()
{
    if (!JAxSharedUtil::VerifyFileExists(file))
        return JAxResult(MSG_ZO_FILE_NOT_FOUND, {file});
    image = {};
    data = ReadContent(file);
    if (!JOxImageUtils::IsImageFile(UpperExtensionOf(file)))
        return {};
    image = ReadPicture(data);
    return image.IsEmpty() ? JAxResult(MSG_ZO_NO_PICTURE, {file}) : JAxResult();
}

// --- What is saved ---------------------------------------------------------------------------------------------------

uint64_t ZOxSavedClientItem::s_changeCount = 0;

ZOxSavedClientItem::ZOxSavedClientItem() = default;

void ZOxSavedClientItem::Define(uint32_t number, const ZOxOleContent& content)
{
    m_number = number;
    m_type = content.type;
    m_originator = content.originator;
    m_name = FromPath(ToPath(content.file).filename());
    // Without an image the bytes are kept only for embedded files, since a link reads them from
    // outside. With an image they go to m_picture as they were in the file, and only a picture
    // that has no file bytes is encoded as PNG.
    if (content.image.IsEmpty())
        m_content = content.type == ZOxOleContent::Embedded ? content.data : std::string();
    else
        m_picture = content.data.empty() ? ToPng(content.image) : content.data;
    CSize extent = content.extent;
    // If either side is missing, both are derived from the pixels at 96 per inch. A width of 192
    // gives 192 * 2540 / 96 = 5080, which is 50.8 mm. Multiplying first keeps the integer division
    // from losing more than the last fraction.
    if (!extent.cx || !extent.cy)
        extent = {content.image.width * kHundredthsPerInch / kPixelsPerInch,
                  content.image.height * kHundredthsPerInch / kPixelsPerInch};
    m_width = extent.cx;
    m_height = extent.cy;
}

std::shared_ptr<const Image> ZOxSavedClientItem::GetImage() const
{
    // Decoded at the first request and then shared. An undecodable picture is kept as an empty
    // image too, so it isn't tried again until a member changes.
    if (!m_image)
        m_image = std::make_shared<const Image>(ReadPicture(m_picture));
    return m_image;
}

void ZOxSavedClientItem::OnMemberChanged()
{
    // Whoever still holds the old image keeps it alive; the next GetImage decodes the current
    // bytes.
    m_image = nullptr;
    ++s_changeCount;
}

// --- Its place in the document ---------------------------------------------------------------------------------------

ZOxOleClientItem::ZOxOleClientItem(ZOxSceneDoc* document, const TQuRef<ZOxSavedClientItem>& saved)
    : m_document(document), m_number(saved->GetItemNumber()), m_saved(saved)
{
}

ZOxOleContent::EType ZOxOleClientItem::GetType() const
{
    // A removed item counts as embedded, so IsLink is true only while m_saved is set. Other
    // methods rely on this and use m_saved after IsLink without another check.
    return m_saved ? ZOxOleContent::EType(m_saved->m_type.Get()) : ZOxOleContent::Embedded;
}

bool ZOxOleClientItem::IsFromFile() const
{
    return m_saved && !m_saved->m_name.Get().empty();
}

TQuRef<ZOxRefdFile> ZOxOleClientItem::GetRefdFile() const
{
    return m_saved ? m_saved->m_file.Get() : nullptr;
}

uint32_t ZOxOleClientItem::GetTQuDbId() const
{
    const TQuRef<ZOxRefdFile> file = GetRefdFile();
    return file ? file->GetTQuDbId() : ZOxRefdFile::kNoId;
}

std::wstring ZOxOleClientItem::GetDisplayName(bool isFull) const
{
    // The full path exists only for an item with a file record. Otherwise even the full name is
    // the saved short one, or a text made from the item's number when that is empty.
    if (const TQuRef<ZOxRefdFile> file = GetRefdFile(); file && isFull)
        return file->GetPath();
    if (!m_saved)
        return {};
    const std::wstring& name = m_saved->m_name;
    return name.empty() ? JAxUtil::LoadJAxMessageN(MSG_ZO_UNNAMED_ITEM, m_number) : name;
}

void ZOxOleClientItem::SetDisplayName(const std::wstring& name)
{
    if (m_saved)
        m_saved->m_name = name;
}

std::wstring ZOxOleClientItem::GetUserType(EUserType form) const
{
    const std::wstring name = GetDisplayName(true), extension = UpperExtensionOf(name);
    // The saved bytes decide as well, since a picture made by the program has no name with an
    // extension.
    const bool isPicture = JOxImageUtils::IsImageFile(extension) || (m_saved && !m_saved->m_picture.Get().empty());
    const std::wstring type = JAxUtil::LoadJAxMessage(isPicture ? MSG_ZO_PICTURE_ITEM : MSG_ZO_FILE_ITEM);
    return form == ShortUserType || extension.empty() ? type : extension + L" " + type;
}

std::wstring ZOxOleClientItem::Originator() const
{
    return m_saved ? m_saved->m_originator : std::wstring();
}

JAxGUID ZOxOleClientItem::GetClassID() const
{
    const std::wstring extension = UpperExtensionOf(GetDisplayName(true));
    const bool isSpreadsheet = extension == L"XLS" || extension == L"XLSX" || extension == L"CSV";
    return isSpreadsheet ? JAxGUID::FromName("Spreadsheet") : kPackageClass;
}

uint64_t ZOxOleClientItem::GetSize() const
{
    if (!m_saved)
        return 0;
    // Define fills at most one of the two, so the larger is the size of the one in use.
    if (!IsLink())
        return std::max(m_saved->m_content.Get().size(), m_saved->m_picture.Get().size());
    std::error_code error;
    // With the error code a missing file is reported instead of thrown, and counts as 0 bytes.
    const uintmax_t size = std::filesystem::file_size(ToPath(GetDisplayName(true)), error);
    return error ? 0 : size;
}

std::shared_ptr<const Image> ZOxOleClientItem::ShareImage() const
{
    // Lives as long as the process, so the reference that GetImage returns stays valid for removed
    // items too.
    static const auto nothing = std::make_shared<const Image>();
    return m_saved ? m_saved->GetImage() : nothing;
}

CSize ZOxOleClientItem::GetExtent() const
{
    return m_saved ? CSize(m_saved->m_width, m_saved->m_height) : CSize();
}

CPoint ZOxOleClientItem::GetItemPosition() const
{
    return m_saved ? CPoint(m_saved->m_left, m_saved->m_top) : CPoint();
}

void ZOxOleClientItem::SetItemPosition(const CPoint& position)
{
    if (!m_saved)
        return;
    m_saved->m_left = position.x;
    m_saved->m_top = position.y;
}

// --- Its source ------------------------------------------------------------------------------------------------------

void ZOxOleClientItem::SetOleSourceDisplayName(const std::wstring& path)
{
    if (!m_saved)
        return;
    // The file record is made once and then reused, so a later source changes the path in the same
    // object.
    if (!m_saved->m_file.Get())
        m_saved->m_file = TQuNew<ZOxRefdFile>(m_document->GetTQuDb().MainSegment());
    m_saved->m_file.Get()->SetPath(ZOxDocManager::GetWholePath(path));
    m_saved->m_name = FromPath(ToPath(path).filename());
}

bool ZOxOleClientItem::IsPictureOutdated() const
{
    const std::wstring path = IsLink() ? GetDisplayName(true) : std::wstring();
    // The whole file is read only after the cheaper checks have passed. An item that is no link
    // has an empty path here and drops out at the first one.
    return JOxImageUtils::IsImageFile(UpperExtensionOf(path)) && JAxSharedUtil::VerifyFileExists(path) &&
           ReadContent(path) != m_saved->m_picture.Get();
}

JAxResult ZOxOleClientItem::UpdateLink()
{
    if (!IsLink())
        return {};
    ZOxOleContent content{.type = ZOxOleContent::Link, .file = GetDisplayName(true)};
    JAxResult result = content.Read();
    // On failure the document goes on showing the last picture that could be read.
    if (result.IsError())
        return result;
    // A linked file that is no picture leaves this empty, which also clears a picture kept from an
    // earlier source.
    const std::string picture = content.image.IsEmpty() ? std::string() : content.data;
    // Equal bytes are not written, so an unchanged file neither alters the document nor makes the
    // scene redraw.
    if (picture == m_saved->m_picture.Get())
        return result;
    m_saved->m_picture = picture;
    TellPictures();
    return result;
}

void ZOxOleClientItem::TellPictures() const
{
    // Placed pictures refer to items by number only, so each one has to be compared.
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(m_document->GetTQuDb()))
        for (const TQuRef<KYxPlacedPicture>& picture : component->GetFollowers<KYxPlacedPicture>())
            if (picture && picture->GetItemNumber() == m_number)
                picture->ItemChanged();
}

std::wstring ZOxOleClientItem::GetLinkedZedadaroSourceFileName() const
{
    // "part.qpk!Sheet1" is a part of what such a document holds.
    const std::wstring source = GetDisplayName(true);
    // Cuts at the first exclamation mark, giving "part.qpk" in that example. Without one, find
    // returns npos and substr takes the whole name.
    const std::wstring file = source.substr(0, source.find(L'!'));
    return IsLink() && ZOxDocManager::FindDocTemplate(file) ? file : std::wstring();
}

// --- Opening ---------------------------------------------------------------------------------------------------------

bool ZOxOleClientItem::DoVerb(int)
{
    if (!m_saved)
        return false;
    // A link is opened where it lies; an embedded file must first exist on disk as a copy.
    if (const JAxResult error = IsLink() ? JAxResult() : CreateProxy(); error.IsError()) {
        error.PostResult();
        return false;
    }
    const std::wstring path = IsLink() ? GetDisplayName(true) : m_proxy;
    const bool isThere = JAxSharedUtil::VerifyFileExists(path);
    if (isThere && ShellOpen(path))
        return true;
    // A file that exists but wasn't opened gets another message than one that is missing.
    JAxResult(isThere ? MSG_ZO_IS_PROGRAM : MSG_ZO_FILE_NOT_FOUND, {path}).PostResult();
    return false;
}

JAxResult ZOxOleClientItem::CreateProxy()
{
    // Set anew at each call, since the link may follow another file by now.
    if (IsLink())
        m_proxy = GetDisplayName(true);
    // An embedded file is written out once; later calls keep that copy, with whatever a program
    // has saved in it. Past this point m_saved is needed, which DoVerb checks before it calls.
    if (HasProxy())
        return {};
    const std::string& content = m_saved->m_content.Get().empty() ? m_saved->m_picture : m_saved->m_content;
    // mkdtemp replaces the six X with characters that make the folder new. Each copy can thus keep
    // its own file name, even when two items are called the same.
    std::string folder = (std::filesystem::temp_directory_path() / "embedded-XXXXXX").string();
    const std::wstring name = FromPath(ToPath(GetDisplayName(false)).filename());
    // errno is taken at once, before later calls can overwrite it.
    const int reason = mkdtemp(folder.data()) ? 0 : errno;
    const std::filesystem::path path = std::filesystem::path(folder) / ToPath(name);
    const std::error_code error =
        reason ? std::error_code(reason, std::generic_category()) : WriteWholeFile(path, content);
    if (error)
        return JAxResult(MSG_TQU_CANNOT_WRITE_FILE, {FromPath(path), JAx::MakeWideString(error.message())});
    // Set only after the file was written, so that a failed attempt leaves HasProxy false and the
    // next call tries again.
    m_proxy = FromPath(path);
    return {};
}

void ZOxOleClientItem::TakeProxy()
{
    // Only embedded files with saved content take changes back. A link's proxy is its own file,
    // and an embedded picture has empty content, so both end here.
    if (IsLink() || !m_saved || m_saved->m_content.Get().empty() || !JAxSharedUtil::VerifyFileExists(m_proxy))
        return;
    // An empty read is not taken over, since it can also mean that the file couldn't be opened.
    // Equal content is skipped to leave the document unchanged.
    if (std::string content = ReadContent(m_proxy); !content.empty() && content != m_saved->m_content.Get())
        m_saved->m_content = std::move(content);
}

void ZOxOleClientItem::AddOLEEditingCntrItem(const std::wstring& documentPath, const std::wstring& displayName)
{
    const std::pair editor(documentPath, displayName);
    // The same document with the same name is entered once; another name for it makes a second
    // entry.
    if (std::ranges::find(m_editors, editor) == m_editors.end())
        m_editors.push_back(editor);
}
