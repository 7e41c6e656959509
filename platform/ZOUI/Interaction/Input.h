// An input of an interactor: something that the user can say while the command runs, in whatever order.
//
// An input keeps a value and tells its views when it changes. The interactor, its panel and what stands for the input
// in the scene are such views; each of them may also be where the change comes from.
#pragma once

#include "Windows/Message.h"
#include "ZOUI/Interaction/EventArgs.h"

#include <vector>

class WAxInput;
class WAxInteractor;
class ZOxState;

// A text that the user sees, and the id of what it stands for.
class WAxToken
{
public:
    static constexpr uint32_t kNoId = 0xFFFFFFFF;

    WAxToken(std::wstring text = {}, uint32_t id = kNoId) : m_text(std::move(text)), m_id(id) {}

    const std::wstring& Text() const { return m_text; }
    bool operator==(const WAxToken&) const = default;

    // --- For other modules
    uint32_t Id() const { return m_id; }

private:
    std::wstring m_text;
    uint32_t m_id;
};

class WAxInputView
{
public:
    // Changes are sent to kinds of views; the numbers can be combined.
    enum EType : uint32_t
    {
        NoView = 0,
        InteractorView = 1, // also that of a table, through which the interactor hears
        PanelView = 2,
        TriadView = 4,
        AllViews = 255,
    };

    WAxInputView() = default;
    WAxInputView(const WAxInputView&) = delete;
    WAxInputView& operator=(const WAxInputView&) = delete;
    virtual ~WAxInputView(); // leaves its inputs

    virtual EType GetType() const = 0;
    virtual void OnInitialUpdate(WAxInput& /*input*/) {} // the view has registered
    virtual void OnUpdate(WAxInput& input, WAxInputView* source, WAxEventArgs& args) = 0;
    virtual void OnDisconnect(WAxInput& /*input*/) {} // it is being destroyed

    WAxInput* GetInput() const { return m_inputs.empty() ? nullptr : m_inputs.front(); } // the first that it shows

private:
    friend class WAxInput;

    std::vector<WAxInput*> m_inputs;
};

// While one exists, inputs are activated on behalf of its view.
class WAxActivationContext
{
public:
    explicit WAxActivationContext(WAxInputView* view) : m_outer(s_view) { s_view = view; }
    WAxActivationContext(const WAxActivationContext&) = delete;
    WAxActivationContext& operator=(const WAxActivationContext&) = delete;
    ~WAxActivationContext() { s_view = m_outer; }

    static WAxInputView* GetContextInputView() { return s_view; } // null: the program does it

private:
    static WAxInputView* s_view;
    WAxInputView* m_outer;
};

// The names of what inputs write about themselves into the journal.
struct WAxProperties
{
    static constexpr wchar_t s_value[] = L"Value";
    static constexpr wchar_t s_valueState[] = L"ValueState";
    static constexpr wchar_t s_rawDrivenValue[] = L"RawDrivenValue";
    static constexpr wchar_t s_triadDimension[] = L"TriadDimension";
    static constexpr wchar_t s_Activated[] = L"Activated";
};

class WAxInput
{
public:
    enum EInputType : int
    {
        SelectInput = 0,
        ModifierInput = 1,
        OptionInput = 2, // a choice or a switch
        EditorInput = 3,
        TableInput = 5,
    };

    // Made with `new` for an interactor, an input belongs to it from then on.
    WAxInput(WAxInteractor* interactor, std::wstring name, WAxToken token, EInputType type);
    WAxInput(const WAxInput&) = delete;
    WAxInput& operator=(const WAxInput&) = delete;
    virtual ~WAxInput();

    WAxInteractor* Interactor() const { return m_interactor; }
    const std::wstring& InternalName() const { return m_name; } // by which the interactor finds it
    const WAxToken& Token() const { return m_token; }           // what the user calls it
    EInputType InputType() const { return m_type; }

    // The names of the factories that would make such an input again.
    virtual std::wstring Type() const = 0;
    virtual std::wstring Factory() const { return {}; }

    virtual WAxToken Value() const = 0;
    virtual bool Satisfied() const = 0; // it has a value that the command can use

    bool Optional() const { return m_isOptional; } // the command can do without
    void Optional(bool optional);
    bool Disabled() const { return m_isDisabled; }
    void Disabled(bool disabled);
    bool Locked() const { return m_isLocked; }                            // shown, but not to be changed
    void DisplayOptions(uint32_t options) { m_displayOptions = options; } // 0: only what a layout has for it

    // --- Views
    void RegisterView(WAxInputView* view); // not owned; nothing when it is one already
    void UnRegisterView(WAxInputView* view);
    bool HasView(const WAxInputView* view) const;
    WAxInputView* PanelView() const; // null without a panel
    // Tells the views of these kinds, except that from which the change comes, and the interactor last.
    void UpdateAllViews(WAxInputView* source, uint32_t kinds, WAxEventArgs& args);
    void UpdateAllViews(WAxInputView* source, uint32_t kinds, WAxEventArgs&& args)
    {
        UpdateAllViews(source, kinds, args);
    }

    // --- Description and state, as elements
    virtual bool UpdateFromXml(const KUxXmlElement& element, std::wstring* error);
    virtual void DescribeUsingXml(KUxXmlElement& element) const;
    virtual void ExportProperties(KUxXmlElement& /*element*/, const WAxEventArgs* /*args*/) const {}
    virtual bool ImportProperties(const KUxXmlElement& /*element*/, std::wstring* /*error*/) { return true; }

    // The step that lets the user enter the value in the views. It belongs to the input. Null: there is none.
    virtual ZOxState* GetZedadaroState() { return nullptr; }

    // --- From the interactor
    virtual void OnInteractorActivate() {}
    virtual void OnInteractorTerminate() {}
    virtual void OnPreRequestExecute() {} // the command's request is about to change the model
    virtual void OnRequestFailed() {}     // it hasn't, and the command goes on
    virtual void OnActivated() {}
    virtual void OnDeactivated() {}

    // --- For other modules
    void Locked(bool locked) { m_isLocked = locked; }
    uint32_t DisplayOptions() const { return m_displayOptions; }

protected:
    virtual void OnPreDisable() {}
    virtual void OnDisabledChanged() {}

    uint64_t GetSerial() const { return m_serial.Get(); }

private:
    friend class WAxInteractor;

    WAxInteractor* m_interactor; // null once that is gone
    std::wstring m_name;
    WAxToken m_token;
    EInputType m_type;
    std::vector<WAxInputView*> m_views;
    uint32_t m_displayOptions = 0xFFFFFFFF;
    bool m_isOptional = false;
    bool m_isDisabled = false;
    bool m_isLocked = false;
    SerialNumber m_serial;
};
