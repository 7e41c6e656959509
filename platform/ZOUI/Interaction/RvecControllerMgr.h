// The values that a toolbar lets the user edit. Each is kept in step with the other places that show it.
#pragma once

#include "ZOUI/MiniToolbar/MiniToolbar.h"

#include <functional>

class CWnd;
class WAxEventArgs;
class WAxInput;
class WAxRvecModifierDataSource;
class ZOxRvecDataSource;
class ZOxState;

// One value: its field in the toolbar, that of a dialog if there is one, and what the command makes of it.
class ZOxSynchronizedRvecs
{
public:
    virtual ~ZOxSynchronizedRvecs() = default;

    // What the user does to the item. An entry of its menu is the event's item, and this value's item its parent.
    virtual void ProcessMTBEvent(ZOxMiniToolbarNotifier::EEventType type,
                                 const ZOxMiniToolbarNotifier::EventArgs& args) = 0;
    // The same, when a program does it: nobody is there to answer.
    virtual void ProcessMTBEventForAPI(ZOxMiniToolbarNotifier::EEventType type,
                                       const ZOxMiniToolbarNotifier::EventArgs& args)
    {
        ProcessMTBEvent(type, args);
    }
    virtual void ActivateInput() = 0; // the user wants to enter the value now
    virtual void UpdateMtbEditCtrl() = 0;
    virtual void SetFocus(int source, bool selectAll) = 0; // a ZOxRvecControllerMgr::EUiSource
    virtual ZOxState* GetRVECState() { return nullptr; }   // in which the value can be picked in the view
    // Of a dialog that shows the same value; null: none does. In a ZOxListCtrl the value stands in that column of the
    // active row, and the dialog also tells when the edit of its cell ends: OnDialogEvent(true), or CancelEditing.
    virtual void SetDialogWnd(CWnd* /*field*/, int /*column*/ = -1) {}
    virtual bool HasListControl() const { return false; }

    // It has changed. The command gets the value at once, or after a pause.
    virtual void OnDialogEvent(bool /*commitsImmediately*/) {}

    // A text that is shown instead of the value.
    virtual void SetDisplayText(const std::wstring& /*text*/) {}
    virtual void ClearDisplayText() {}

    // --- Values of an interactor's inputs
    virtual const WAxInput* GetInput() const { return nullptr; }
    virtual bool IsOf(const WAxInput* /*input*/, uint32_t /*dimension*/) const { return false; }
    virtual void SetDataSource(const ZOxRvecDataSource* /*source*/) {} // null: the input is gone
    virtual void OnInputEvent(const WAxEventArgs& /*args*/) {}         // of its input

    // What was typed reaches the command a moment later, or now.
    virtual bool IsEditInProgress() const = 0;
    virtual void CommitEditing() = 0;
    virtual void CancelEditing() = 0;

    virtual std::vector<std::wstring> GetMRUValues() const = 0; // that could be typed now
    virtual void CommitValueToMRU() = 0;
};

// While one exists, lists keep the texts that they have: somebody else fills them.
class ZOxDontSyncListCtrl
{
public:
    ZOxDontSyncListCtrl() { ++s_count; }
    ZOxDontSyncListCtrl(const ZOxDontSyncListCtrl&) = delete;
    ZOxDontSyncListCtrl& operator=(const ZOxDontSyncListCtrl&) = delete;
    ~ZOxDontSyncListCtrl() { --s_count; }

    static bool DontSyncListCtrl() { return s_count > 0; }

private:
    static int s_count;
};

class ZOxRvecControllerMgr
{
public:
    enum EUiSource : int
    {
        NoSource = 0,
        MiniToolbar = 1,
        Dialog = 2,
    };
    using Factory = std::function<std::unique_ptr<ZOxSynchronizedRvecs>(const std::wstring& item)>;

    explicit ZOxRvecControllerMgr(Factory makeValue) : m_makeValue(std::move(makeValue)) {}

    ZOxSynchronizedRvecs*
    RegisterRvec(const std::wstring& item); // the same one for the same item; null: it has no value
    ZOxSynchronizedRvecs* GetRvecByControlId(const std::wstring& item) const;
    void UpdateRvecStates();

    // Where the user works on the values.
    EUiSource GetUiSource() const { return m_source; }
    void SetUiSource(EUiSource source) { m_source = source; }
    bool IsUiSource(EUiSource source) const { return m_source == source; }

    // --- Values of an interactor's inputs. Without a field for the value nothing happens.
    ZOxSynchronizedRvecs* MatchingRvec(const WAxRvecModifierDataSource& source) const; // null when there is none
    ZOxSynchronizedRvecs* GetActiveRvec() const; // that the user is to enter: of the active or quasi-active modifier
    void SetFocus(EUiSource source, bool selectAll);
    void SetDisplayText(const WAxRvecModifierDataSource& source, const std::wstring& text);
    void ClearDisplayText(const WAxRvecModifierDataSource& source);
    void OnInputEvent(WAxInput& input, const WAxEventArgs& args);
    void OnInputGone(const WAxInput* input);

    bool IsEditInProgress() const;
    void CommitEditingValues();
    void CommitMRUValues();
    void CancelEditing();

private:
    Factory m_makeValue;
    std::map<std::wstring, std::unique_ptr<ZOxSynchronizedRvecs>> m_values; // by item
    EUiSource m_source = NoSource;
};
