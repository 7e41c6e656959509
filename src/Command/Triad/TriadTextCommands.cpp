// For developers: text commands that show a triad without any command around it.
#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/Triad/TriadListener.h"
#include "Command/Triad/TriadModifier.h"
#include "JAxShared/TextCommand.h"
#include "MFC/String.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
using T = WAxTriadTypes;

// The lowest 22 bits, all set. It is the fallback for both masks that DisplayTriad passes on.
constexpr uint32_t kWholeTriad = 0x3FFFFF;
constexpr uint32_t kLinearDraft = T::DragX | T::RotateSphere;
constexpr wchar_t kNoDocument[] = L"No active document";

class QVxTestTriadModifierNotifier : public QVxTriadModifierNotifier
{
public:
    // Gives the same answer whatever the zone and the values, so nothing in this notifier tells
    // one drag from another.
    bool OnPreRestrictedDrag(const WAxTriadZone&, const QVxTriadValues&) override { return true; }
};

// They outlive the command that made them: each stays until its own delete command, or the next
// run of its display command, resets it. The two are independent, so both can exist at once.
std::unique_ptr<QVxTriadModifier> s_testTriad, s_linearDraft;

// Lets the user drag it, whichever command runs.
void ListenIn(ZOxSceneDocUI& ui)
{
    // One listener is enough for the user interface of a document. The search stops at the first
    // one found, so displaying a triad again doesn't add a second.
    for (const YUxEventTarget* listener : ui.GetCommonListeners())
        if (dynamic_cast<const QVxTriadListener*>(listener))
            return;
    auto listener = std::make_unique<QVxTriadListener>();
    // The running command gets a plain pointer, and this has to happen before the move below,
    // after which the local pointer is null.
    if (ZOxCommand* const running = ui.GetActiveCommand())
        running->AddListener(listener.get(), true);
    // From here on the user interface owns the listener, not the triad, so deleting a triad leaves
    // the listener in place.
    ui.AddCommonListener(std::move(listener), true);
}

// Base 0 lets the prefix decide how the text is read: 0x10 gives 16, 010 gives 8 and 10 gives 10.
// Text that doesn't start with a number gives 0, an empty mask, and not the usual one, which
// stands in only for a parameter that was left out.
uint32_t GetMask(const JAxTextCommandParameters& parameters, size_t index, uint32_t usual)
{
    return index < parameters.Parameters()
               ? static_cast<uint32_t>(std::wcstoul(parameters.Parameter(index).c_str(), nullptr, 0))
               : usual;
}

// Takes the owning pointer by reference so that the caller's static is emptied. An empty result
// means success.
std::wstring Delete(std::unique_ptr<QVxTriadModifier>& triad)
{
    if (!triad)
        return L"No triad displayed!";
    // Reset comes before the update, so that the views are updated when the triad is already gone.
    // It goes even if no document is active.
    triad.reset();
    if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
        document->UpdateAllViews();
    return {};
}

// The object declared together with the class is built during static initialization, and its
// constructor hands the name and the description to the base. The other commands here work the
// same way.
class DisplayTriadCommand : public JAxTextCommand
{
public:
    DisplayTriadCommand() : JAxTextCommand(L"DisplayTriad", L"Displays the triad") {}

    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        // Dropped before the checks, so a run that ends without a document still removes the
        // earlier triad.
        s_testTriad.reset();
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        if (!KAxDocUtil::GetActiveDocument() || !document)
            return kNoDocument;
        PkGeMatrix3d start;
        // With the flag x the triad starts one unit along X, at (1, 0, 0).
        if (parameters.HasFlag(L"x"))
            start.setToTranslation(PkGeVector3d::kXAxis);
        s_testTriad = std::make_unique<QVxTriadModifier>(std::make_unique<QVxTestTriadModifierNotifier>(), document,
                                                         GetMask(parameters, 0, kWholeTriad),
                                                         GetMask(parameters, 1, kWholeTriad), start, nullptr, true);
        s_testTriad->SelectableTriadSegments(s_testTriad->SelectableTriadSegments()); // with the arrow of Y
        if (parameters.HasFlag(L"Restrict"))
            Restrict(*s_testTriad);
        s_testTriad->CommandName(L"TestTriadCommand");
        s_testTriad->SetTooltip(T::OriginSphere, L"Origin Sphere, no HUD");
        s_testTriad->Initialize();
        s_testTriad->ApplyDrag(2.5, 2.5, 0, T::PlaneYZ, false);
        // The triad was built for the active server document, while the listener and the redraw go
        // to the active document. That is why both were checked above.
        ListenIn(*KAxDocUtil::GetActiveDocument()->UI());
        KAxDocUtil::GetActiveDocument()->UpdateAllViews();
        return {};
    }

private:
    // No distance along X keeps all three of its limits: what is refused can be tried there.
    static void Restrict(QVxTriadModifier& triad)
    {
        constexpr auto kAlways = WAxTriadValueRestriction::Always;
        // The three open ranges don't overlap. A distance of 2.5 lies within 2 to 3, for example,
        // but breaks the limits of -1 to 1 and of 4 to 5.
        triad.RestrictDragTo(T::DragX, WAx::Greater, L"-1.0", WAx::Less, L"1.0", kAlways);
        triad.RestrictDragTo(T::DragX, WAx::Greater, L"2.0", WAx::Less, L"3.0", kAlways);
        triad.RestrictDragTo(T::DragX, WAx::Greater, L"4.0", WAx::Less, L"5.0", kAlways);
        triad.RestrictDragTo(T::DragY, WAx::NotLess, L"0.0", WAx::NoRelation, L"0.0", kAlways);
        // Unlike the ranges along X, this one includes its ends: 0 and 120 themselves are allowed.
        triad.RestrictDragTo(T::RotateX, WAx::NotLess, L"0", WAx::NotGreater, L"120", kAlways);
    }
} s_displayTriad;

class DeleteTriadCommand : public JAxTextCommand
{
public:
    DeleteTriadCommand() : JAxTextCommand(L"DeleteTriad", L"Deletes the triad") {}

    std::wstring Execute(const JAxTextCommandParameters&) override { return Delete(s_testTriad); }
} s_deleteTriad;

class DisplayResultOfTriadCommand : public JAxTextCommand
{
public:
    DisplayResultOfTriadCommand() : JAxTextCommand(L"DisplayResultOfTriad", L"Displays the results of the triad") {}

    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        // Asked before the triad is, so without a document the user reads about the document, even
        // if a triad is also lacking.
        if (!KAxDocUtil::GetActiveDocument() || !KAxDocUtil::GetActiveServerDocument())
            return kNoDocument;
        if (!s_testTriad)
            return L"No triad - use DisplayTriad to create the modifier";

        // Read once, so that the matrix and the origin and axes taken from it below describe the
        // same state.
        const PkGeMatrix3d pending = s_testTriad->GetPendingXformOfTriad();
        PkGePoint3d origin;
        PkGeVector3d x, y, z;
        pending.getCoordSystem(origin, x, y, z);
        // Generic because the origin is a point and the axes are vectors; it needs only x, y and
        // z. Each number is padded to six characters, so 2.5 becomes 2.500 with a space before it.
        const auto triple = [](const auto& value) {
            CString text;
            text.Format(L"[%6.3f %6.3f %6.3f] \r\n ", value.x, value.y, value.z);
            return text;
        };
        return L"AppliedMatrix is \r\n " + Format(s_testTriad->GetAppliedXformOfTriad()) + L"PendingMatrix is \r\n " +
               Format(pending) + L"PendingOrigin is " + triple(origin) + L"Pending X is " + triple(x) +
               L"Pending Y is " + triple(y) + L"Pending Z is " + triple(z) + L"\r\n";
    }

private:
    static std::wstring Format(const PkGeMatrix3d& matrix)
    {
        std::wstring text;
        for (int row = 0; row < 4; ++row) {
            const double* entry = matrix.entry[row];
            CString line;
            // The heading in front of the matrix already ends with a space, which indents the
            // first row. The later rows bring their own space, so that all four line up.
            line.Format(L"%s%6.3f %6.3f %6.3f %6.3f\r\n", row ? L" " : L"", entry[0], entry[1], entry[2], entry[3]);
            text += line;
        }
        return text + L"\r\n";
    }
} s_displayResult;

class DisplayLinearDraftCommand : public JAxTextCommand
{
public:
    DisplayLinearDraftCommand() : JAxTextCommand(L"DisplayLinearDraft", L"Displays the Linear Draft") {}

    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        // As with DisplayTriad, the old one goes first, whether or not a new one can be made.
        s_linearDraft.reset();
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        if (!document)
            return kNoDocument;
        // By default only the arrow of X and the rotation sphere take part. Parameters 0 and 1 can
        // replace the two masks separately.
        s_linearDraft = std::make_unique<QVxTriadModifier>(
            std::make_unique<QVxTestTriadModifierNotifier>(), document, GetMask(parameters, 0, kLinearDraft),
            GetMask(parameters, 1, kLinearDraft), PkGeMatrix3d(), nullptr, true);
        s_linearDraft->SetTriadDisplayFlags(QVxTriadDisplayFlag::Displacement | QVxTriadDisplayFlag::Ruler);
        s_linearDraft->Initialize();
        ListenIn(*document->UI());
        document->UpdateAllViews();
        return {};
    }
} s_displayLinearDraft;

class DeleteLinearDraftCommand : public JAxTextCommand
{
public:
    DeleteLinearDraftCommand() : JAxTextCommand(L"DeleteLinearDraft", L"Deletes the Linear Draft") {}

    // Empties only the pointer of the linear draft; a triad from DisplayTriad stays.
    std::wstring Execute(const JAxTextCommandParameters&) override { return Delete(s_linearDraft); }
} s_deleteLinearDraft;
} // namespace
