// Something that another program has made, and that the document holds and shows: a picture, a spreadsheet. It is
// either embedded in the document, or linked: then its file stays outside, and the document keeps only what it shows of
// it.
#pragma once

#include "JAx/Result.h"
#include "MFC/Rect.h"
#include "Windows/Drawing/Image.h"
#include "Windows/Guid.h"
#include "ZOSrv/Linked/RefdFile.h"
#include "tqu/Value.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class ZOxSavedClientItem;
class ZOxSceneDoc;

// What a new item is made of.
struct ZOxOleContent
{
    enum EType : uint32_t
    {
        Link = 1,
        Embedded = 2,
    };

    JAxResult Read(); // what the file holds

    EType type = Embedded;
    std::wstring file{};       // from which it comes; empty for a picture that the program itself has made
    Image image{};             // what the document shows of it; empty when that is only an entry in the browser
    std::string data{};        // what the file holds
    CSize extent{};            // in hundredths of a millimetre; empty: as large as the picture is
    std::wstring originator{}; // the kind of change that brings it in, for developers
};

// It stays in memory when the user removes it or undo does, since selections point to it. Then it knows nothing but its
// number, until undo or redo brings it back.
class ZOxOleClientItem
{
public:
    enum EVerb : int
    {
        Primary = 0,
        Open = -2, // in a window of the other program
    };
    enum EUserType : int
    {
        FullUserType = 1,
        ShortUserType = 2,
    };

    ZOxOleClientItem(ZOxSceneDoc* document, const TQuRef<ZOxSavedClientItem>& saved);

    ZOxSceneDoc* GetDocument() const { return m_document; }
    uint32_t GetItemNumber() const { return m_number; }
    const TQuRef<ZOxSavedClientItem>& GetSaved() const { return m_saved; } // which requests name; empty while removed
    bool IsRemoved() const { return !m_saved; }

    ZOxOleContent::EType GetType() const;
    bool IsLink() const { return GetType() == ZOxOleContent::Link; }
    bool IsFromFile() const;                 // not a picture that the program itself has made for a sketch
    TQuRef<ZOxRefdFile> GetRefdFile() const; // of a link; empty: it has lost its file
    uint32_t GetTQuDbId() const;             // that file's number in the document, or ZOxRefdFile::kNoId

    // The name that the user sees in the browser, or in full: with the folder, for a link.
    std::wstring GetDisplayName(bool isFull) const;
    void SetDisplayName(const std::wstring& name);
    std::wstring GetUserType(EUserType form) const; // what kind of file it is, for the user
    std::wstring Originator() const;                // the kind of change that brought it into the document
    JAxGUID GetClassID() const;
    static const JAxGUID kPackageClass; // of files that no program shows in its own window
    uint64_t GetSize() const;           // bytes of the file; 0 when that is missing

    // --- What the document shows
    const Image& GetImage() const { return *ShareImage(); } // empty when there is none
    std::shared_ptr<const Image> ShareImage() const;        // the same, for who shows it: it may be a large one
    CSize GetExtent() const;                                // in hundredths of a millimetre
    // Where its picture was when it was hidden; (0, 0) when it never was seen.
    CPoint GetItemPosition() const;
    void SetItemPosition(const CPoint& position);

    // --- Its source
    // Follows another file. The picture is the old one until UpdateLink has read it.
    void SetOleSourceDisplayName(const std::wstring& path);
    JAxResult UpdateLink();
    bool IsPictureOutdated() const; // the file to which it is linked holds another one
    // The document of this program that it shows a part of; empty when it comes from elsewhere.
    std::wstring GetLinkedZedadaroSourceFileName() const;

    // --- Opening
    // Asks for the program that opens it. False: there is none, or the file is missing.
    bool DoVerb(int verb);
    bool HasProxy() const { return !m_proxy.empty(); }
    const std::wstring& GetProxy() const { return m_proxy; } // the file itself when it is linked
    bool IsOleFileHandledByNonOleApp() const { return HasProxy(); }
    JAxResult CreateProxy(); // a copy of an embedded file, for programs that open only files
    void TakeProxy();        // what such a program has made of it
    // The documents from which it is edited, and the names that it has there.
    using Editors = std::vector<std::pair<std::wstring, std::wstring>>;
    void AddOLEEditingCntrItem(const std::wstring& documentPath, const std::wstring& displayName);

private:
    void TellPictures() const; // in the scene, that the item looks different

    ZOxSceneDoc* m_document;
    uint32_t m_number;
    TQuRef<ZOxSavedClientItem> m_saved;
    std::wstring m_proxy;
    Editors m_editors;
};

// What the file of the document keeps of it.
class ZOxSavedClientItem : public TQuIDed
{
    TQU_META(ZOxSavedClientItem)

public:
    ZOxSavedClientItem();

    void Define(uint32_t number, const ZOxOleContent& content);

    uint32_t GetItemNumber() const { return m_number; }
    std::shared_ptr<const Image> GetImage() const; // empty when the file was damaged

    // Grows with every change of any of them, in whatever document.
    static uint64_t GetChangeCount() { return s_changeCount; }

protected:
    void OnMemberChanged() override;
    void OnErased() override { ++s_changeCount; }
    void OnRestored() override { ++s_changeCount; }

private:
    friend class ZOxOleClientItem;

    static uint64_t s_changeCount;

    TQuValue<uint32_t> m_number{this, 0, "number"};
    TQuValue<std::string> m_picture{this, {}, "png"}; // the bytes of its file, in whatever format
    TQuValue<uint32_t> m_type{this, ZOxOleContent::Embedded, "type"};
    TQuValue<std::wstring> m_name{this, {}, "name"};
    TQuValue<std::wstring> m_originator{this, {}, "originator"};
    TQuValue<TQuRef<ZOxRefdFile>> m_file{this, {}, "file"}; // of a link
    TQuValue<std::string> m_content{this, {}, "content"};   // of an embedded file that is no picture
    TQuValue<int32_t> m_width{this, 0, "width"}, m_height{this, 0, "height"};
    TQuValue<int32_t> m_left{this, 0, "left"}, m_top{this, 0, "top"};
    mutable std::shared_ptr<const Image> m_image; // null: has to be read
};
