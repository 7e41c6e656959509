// Glyphs: the pictures with a meaning that a command shows beside its geometry, in groups. A glyph doesn't draw itself:
// a mini-toolbar shows it, and tells it of clicks. What they mean depends on its kind, and goes to its notifier.
#pragma once

#include "Control/Hosted/ElementOfObject.h"
#include "JOData/Color.h"
#include "Windows/Types.h"
#include "ZOUI/Interaction/GlyphTypes.h"
#include "pkge232/Geometry2d.h"
#include "pkge232/Geometry3d.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

class QVxGlyph;
class ZOxState;
class UIaGlyphProvider;
struct QVxGlyphContainer;

// What a glyph says of the step that it stands for, in which the user selects.
struct QVxGlyphSelectionInfo
{
    ZOxState* state = nullptr; // not owned
    std::wstring step{};       // its name
    bool isActive = false;
    bool canTerminate = false; // by the user
    uint32_t selectedCount = 0;
    JOxColor color{}; // of what is selected
    bool hasUnderline = false;
};

struct QVxGlyphTypes
{
    enum EGlyphType : uint32_t
    {
        Action = 1,
        Switch = 2,
        Choice = 3, // shows one of its children
        Menu = 4,
        ChoiceItem = 5,
        HoverSelect = 6,
        Select = 7, // a step that lets the user select, with the number of what is selected
        SelectTag = 8,
    };
};

// A handler may delete the glyph, unless it is told beforehand that the glyph goes.
class QVxGlyphNotifier
{
public:
    virtual ~QVxGlyphNotifier() = default;

    virtual bool OnClick(QVxGlyph&) { return false; }
    virtual bool OnSwitched(QVxGlyph&) { return false; }
    virtual bool OnChoiceChanged(QVxGlyph&) { return false; } // of the choice, not of the chosen child
    virtual bool OnStateClicked(QVxGlyph&) { return false; }  // of a step that lets the user select
    virtual bool OnDoubleClick(QVxGlyph&) { return false; }
    virtual bool OnRightClick(QVxGlyph&) { return false; }
    virtual bool OnHoverStart(QVxGlyph&) { return false; }
    virtual bool OnHoverEnd(QVxGlyph&) { return false; }
    virtual void OnPreDelete(QVxGlyph&) {}
};

class QVxGlyph
{
public:
    using EGlyphType = QVxGlyphTypes::EGlyphType;
    static constexpr uint32_t kUnset = 0xFFFFFFFF;

    // The picture is a resource; 0: none.
    QVxGlyph(EGlyphType type, uint32_t imageResourceId, std::wstring tooltip, std::wstring internalName = {},
             std::shared_ptr<QVxGlyphNotifier> notifier = nullptr);
    // The picture is a file; one without a folder is among the application's own glyphs.
    QVxGlyph(EGlyphType type, std::wstring imageName, std::wstring tooltip, std::wstring internalName = {},
             std::shared_ptr<QVxGlyphNotifier> notifier = nullptr);
    QVxGlyph(const QVxGlyph&) = delete;
    QVxGlyph& operator=(const QVxGlyph&) = delete;
    virtual ~QVxGlyph();

    EGlyphType GlyphType() const { return m_type; }
    QVxGlyphContainer* Container() const { return m_container; }
    uint32_t ImageResourceId() const { return m_imageResourceId; } // a choice has that of its current child
    HBITMAP MenuBitmap() const;                                    // null: it has no picture
    const std::wstring& Tooltip() const { return m_tooltip; }
    const std::wstring& InternalName() const { return m_internalName; }
    bool Disabled() const { return m_isDisabled; }
    void Disable(bool disable) { m_isDisabled = disable; }
    bool EnableText() const { return m_showsText; } // beside the picture
    void EnableText(bool enable) { m_showsText = enable; }
    void MakeCloseButton() { m_isCloseButton = true; } // of its container
    uint32_t IndexInContainer() const;                 // kUnset: it is in none
    uint32_t IndexInParent() const;

    // --- Steps that let the user select
    const QVxGlyphSelectionInfo& SelectionInfo() const { return m_selection; }
    void SetSelectionInfo(QVxGlyphSelectionInfo info) { m_selection = std::move(info); }
    void ResetSelectionInfo(QVxGlyphSelectionInfo info); // it keeps its colour and its line
    std::wstring Text() const;                           // its name, and how much is selected; empty for other kinds

    // --- Switches and choices
    bool IsSet() const { return m_state != kUnset; }
    bool IsOn() const { return m_state == 1; }
    const std::vector<std::unique_ptr<QVxGlyph>>& Children() const { return m_children; }
    void Children(std::vector<std::unique_ptr<QVxGlyph>> children);
    uint32_t Choice() const { return m_state; }
    void Choice(uint32_t index); // does nothing when there is no such child

    // --- What the user does; the answer is the notifier's. The glyph may be gone afterwards.
    bool OnClick();

    // --- For other modules
    uint32_t MarkerId() const;                    // of its picture in the scene; 0: it has none
    QVxGlyph* Parent() const { return m_parent; } // the choice whose child it is
    QVxGlyphNotifier* Notifier() const { return m_notifier.get(); }
    bool IsCircleButton() const;
    void CircleButton(bool isOne) { m_isCircleButton = isOne; }
    void ADPFlags(uint32_t flags) { m_usage = flags; } // what the application reports of a click
    void* ClientData() const { return m_clientData; }  // the caller's, never looked at
    void ClientData(void* data) { m_clientData = data; }
    // Makes it another one, with the same notifier.
    void Reinitialize(uint32_t imageResourceId, std::wstring tooltip, bool isDisabled, uint32_t state = kUnset);
    void On(bool on) { m_state = on; }
    void Unset() { m_state = kUnset; }
    bool AllowReselection() const { return m_allowsReselection; }
    void AllowReselection(bool allow) { m_allowsReselection = allow; } // the same choice again is told too
    bool OnDoubleClick() { return TellHover(&QVxGlyphNotifier::OnDoubleClick); }
    bool OnRightClick() { return TellHover(&QVxGlyphNotifier::OnRightClick); }
    bool OnHoverStart() { return TellHover(&QVxGlyphNotifier::OnHoverStart); }
    bool OnHoverEnd() { return TellHover(&QVxGlyphNotifier::OnHoverEnd); }

private:
    friend struct QVxGlyphContainer;
    using Handler = bool (QVxGlyphNotifier::*)(QVxGlyph&);

    uint32_t IndexIn(const std::vector<std::unique_ptr<QVxGlyph>>& glyphs) const; // kUnset: it isn't there
    bool Tell(Handler handler);
    bool TellHover(Handler handler) { return m_type == QVxGlyphTypes::HoverSelect && Tell(handler); }
    bool Choose(uint32_t index, const QVxGlyph& child);
    bool OpenChoices();
    void ReportUsage() const;
    void MakeElements(); // for assistive programs and tests, if they are there

    EGlyphType m_type;
    uint32_t m_imageResourceId;
    std::wstring m_imageName; // while there is no resource
    std::wstring m_tooltip;
    std::wstring m_internalName;
    std::shared_ptr<QVxGlyphNotifier> m_notifier;
    QVxGlyphContainer* m_container = nullptr;
    QVxGlyph* m_parent = nullptr;
    std::vector<std::unique_ptr<QVxGlyph>> m_children;
    uint32_t m_state = kUnset; // of a choice: the index of the current child
    uint32_t m_usage = 0;
    void* m_clientData = nullptr;
    QVxGlyphSelectionInfo m_selection;
    bool m_isDisabled = false;
    bool m_showsText = false;
    bool m_isCircleButton = false;
    bool m_isCloseButton = false;
    bool m_allowsReselection = false;
    QVxElementOfObject m_accessible;
    UIaGlyphProvider* m_provider = nullptr; // may be gone
    uint64_t m_providerSerial = 0;
    std::shared_ptr<void> m_life = std::make_shared<int>(); // tells an open menu whether the glyph is still there
};

class QVxGlyphContainerNotifier
{
public:
    virtual ~QVxGlyphContainerNotifier() = default;

    virtual void OnPreCloseByUser(QVxGlyphContainer&) {}
    virtual void OnPreDelete(QVxGlyphContainer&) {}  // before the first glyph goes
    virtual void OnPostDelete(QVxGlyphContainer&) {} // after the last one
};

// A group of glyphs at a point of the model.
struct QVxGlyphContainer
{
    explicit QVxGlyphContainer(const PkGePoint3d& point = {},
                               std::unique_ptr<QVxGlyphContainerNotifier> notifier = nullptr)
        : point(point), notifier(std::move(notifier))
    {
    }
    QVxGlyphContainer(const QVxGlyphContainer&) = delete;
    QVxGlyphContainer& operator=(const QVxGlyphContainer&) = delete;
    ~QVxGlyphContainer();

    QVxGlyph& Add(std::unique_ptr<QVxGlyph> glyph);
    bool Contains(const QVxGlyph* glyph) const; // also as a child of a choice
    void CloseByUser();                         // its owner deletes it

    PkGePoint3d point;
    WAxGlyphTypes::ECompassDirection compassDirection = WAxGlyphTypes::NoDirection;
    PkGeVector2d deviceOffset; // from where the point is seen, in pixels
    std::vector<std::unique_ptr<QVxGlyph>> glyphs;
    uint32_t activeGlyph = 0xFFFFFFFF; // whose menu is open
    std::unique_ptr<QVxGlyphContainerNotifier> notifier;
    std::function<void()> deleteByOwner; // set by whoever owns the container
};
