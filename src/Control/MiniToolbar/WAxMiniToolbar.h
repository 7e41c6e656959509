// The mini-toolbar of a command with inputs that are open at once. It stands beside what the command works on, unless
// the user has moved it.
#pragma once

#include "Control/MiniToolbar/MiniToolbarBase.h"
#include "pkge232/Geometry3d.h"

class WAxInteractor;

class QVxWAxMiniToolbar : public QVxMiniToolbarBase
{
public:
    static constexpr PkGePoint3d kNoPosition{-1, -1, -1}; // in the middle, at the upper edge of the view

    // The position is a point of the model.
    QVxWAxMiniToolbar(WAxInteractor* interactor, const PkGePoint3d& position);

    void Position(const PkGePoint3d& position); // its glyphs come along
    using ZOxMiniToolbar::ShowMiniToolbar;
    bool ShowMiniToolbar(bool staysInView = true, bool keepsLayout = false); // else that of the interactor
    bool HideMiniToolbar();
    void MiniToolbarMoved(int x, int y) override;

    void EndDrag();

    void Refresh(WAxInteractor* interactor); // which may be another one of the same command
    WAxInteractor* Interactor() const { return m_interactor; }

    // The value that the user enters.
    bool IsFocusOnRVEC() const;
    void SetFocusOnRVEC() const;

    // --- For other modules
    const PkGePoint3d& Position() const { return m_position; }
    // While the geometry is dragged, the toolbar is out of the way.
    void BeginDrag();
    void MoveToolbar(const PkGeVector3d& way);
    void CancelDrag() { EndDrag(); }
    const PkGeVector3d& LastTranslation() const { return m_lastTranslation; }
    void LastTranslation(const PkGeVector3d& translation) { m_lastTranslation = translation; }

private:
    CPoint GetPlace(ZOxView& view) const; // on the screen

    WAxInteractor* m_interactor; // may be null
    PkGePoint3d m_position;
    PkGeVector3d m_lastTranslation; // since the drag began
    bool m_isDragging = false;
};

// Tells the interactor what the user does in the toolbar.
class QVxMTBNotifier : public ZOxMiniToolbarNotifier
{
public:
    explicit QVxMTBNotifier(QVxWAxMiniToolbar& toolbar) : m_toolbar(toolbar) {}

    void NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item,
                       EventArgs* args) override;

private:
    void OnClick(WAxInteractor& interactor, const std::wstring& toolbar, const std::wstring& item, EventArgs* args);
    void OnEntryRemoved(const WAxInteractor& interactor, const std::wstring& item, const EventArgs* args);

    QVxWAxMiniToolbar& m_toolbar;
};
