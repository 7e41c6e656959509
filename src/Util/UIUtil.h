// Static helpers around windows, input and the texts that a user reads.
#pragma once

#include "JAx/Message.h"
#include "KU/SelectionSet.h"
#include "MFC/String.h"
#include "ZOUI/Files/DocManagerUI.h"

#include <typeinfo>
#include <vector>

class CComboBox;
class CDialog;
class CRect;
class CWnd;
class KYxBody;
class MessageTranslator;
class QVxSelectorState;
class TQuDatabase;
class VOxSceneNode;
class QVxRealEditCtrlBase;
class VOxSceneView;
class VOxSelection;
class ZOxSceneDoc;
struct YUxEvent;

class QVxUIUtil
{
public:
    // --- Windows
    // The nearest ancestor of exactly this class, or the outermost one.
    static CWnd* GetParentWndByType(const std::type_info& type, const CWnd* window, bool outermost);
    static CDialog* GetTopOwningDialog(const CWnd* window); // the outermost dialog among the ancestors

    // Moves the rectangle, in screen coordinates, into the main window; one that is too large shows its top left
    // corner.
    static void MakeDialogFullyViewable(CRect& rect);

    // Whether the left button is up although the event's view was never told. The release is posted to the view then.
    static bool DetectMissedLMButtonUp(YUxEvent* event);

    // Shows the file in the file manager, or only the folder when there is no such file. The folder's name ends with
    // its separator.
    static void OpenFileFolder(const std::wstring& folder, const std::wstring& fileName);

    // --- Texts in combo boxes
    // Add the text of a resource and answer its index, or the combo box's error.
    static int LoadAString(CComboBox& combo, int id);
    static int LoadAString(CComboBox& combo, int id, long data);
    static int LoadAString(CComboBox& combo, const JAxStringResource& message);
    static int LoadAString(CComboBox& combo, const JAxStringResource& message, long data);

    // The units of drawing standards, each with its code as data.
    static void FillLinearUnitsList(CComboBox& combo, bool withKilometers);

    // --- Questions and warnings
    enum eBOMErrorMessageBox : int
    {
        BOMViewDisabled,
        BOMViewReadOnly,
        BOMRenumberItems,
        BOMNotUnique,
        BOMNothingToExport,
        BOMDeleteRows,
        BOMSaveChanges,
    };
    static int DoBOMErrorMessageBox(eBOMErrorMessageBox kind, CWnd* parent); // the button; 0: no such box

    enum eBOMErrorPrompt : int
    {
        BOMReadOnly,
        BOMPropertyDataTypes,
        BOMEnableView,
        BOMPublish,
        BOMPublishRollup,
        BOMQuantityRollup,
        BOMInvalidMaterial,
        BOMClearValue,
        BOMRenumberLocked,
        BOMPaste,
        BOMFindReplace,
        BOMCapitalizeFormulas,
        BOMReplaceFormulas,
    };
    static int DoBOMErrorPrompt(eBOMErrorPrompt kind);

    // Tells the user, once editing a flat pattern begins, that its edits don't reach the folded model.
    static void GiveVKLFlatPatternWarning(ZOxSceneDoc* document);

    // Asks for a drawing or exchange file of the other CAD program.
    static int DoPromptKDRFileName(CString& fileName, UINT titleId, KAxUtilTypes::EFileDialogType type);

    // A drawing view refers to the file of its model: a document that has none is saved first.
    static bool NeedSaveDocForCreatingView(const TQuDatabase* database);
    static int SaveDocForDrawingView(ZOxSceneDoc* document); // 1: the view may be created

    // --- Focus and text, at once or after the current message
    // Of the active field in the heads-up display. While its panel applies a preset the focus changes at once.
    static void SetHUDFieldFocusAndSelection(bool select, bool deferred);
    // What an edit is to get later is dropped when the edit has gone by then.
    static void SetRVECFocus(QVxRealEditCtrlBase* edit, bool collapse, bool deferred);
    static void SetRVECTextAsync(QVxRealEditCtrlBase* edit, const std::wstring& text);
    // While the answer lives, the user looks in the view for the value of the field with the focus. All keys but those
    // of Select Other mean it, also after a click there, and undo nothing in the model. Esc only ends the search.
    static std::unique_ptr<MessageTranslator> LeadKeysToField();

    // --- Views and transforms
    // Looks at the node from the document's isometric side; the margin is a part of the node's diagonal. Without a node
    // the view shows all of its scene.
    static void SetToIsometricView(VOxSceneView* view, TQuRef<VOxSceneNode> node, double margin);
    // The angles about X, Y and Z, one after the other, that turn the transform back; it stays turned about X and Y.
    static void CalcRotations(PkGeMatrix3d& transform, double* angles);
    // Of the component that is edited in place by the active command.
    static PkGeMatrix3d GetOccurrenceTransform();

    // --- Freeform bodies
    // What a pick stands for, as a new set. Without Shift (for edges and vertices: or Ctrl) that is all faces of the
    // lump, or the loops of the selected edges; with it what lies between the pick and what is selected.
    static SmartPtr<ZOxSelectionSet> GetTSplineFaces(const ZOxSelectionSet& current,
                                                     const SmartPtr<VOxSelection>& picked);
    static SmartPtr<ZOxSelectionSet> GetTSplineLoop(const ZOxSelectionSet& current,
                                                    const SmartPtr<VOxSelection>& picked);
    static SmartPtr<ZOxSelectionSet> GetTSplineVertices(const ZOxSelectionSet& current,
                                                        const SmartPtr<VOxSelection>& picked);
    // The same, added to what the picking step has selected.
    static void GetTSplineFaces(QVxSelectorState* state, const SmartPtr<VOxSelection>& picked,
                                const ZOxSelectionSet& current, YUxEvent* event);
    static void GetTSplineLoop(QVxSelectorState* state, const SmartPtr<VOxSelection>& picked,
                               const ZOxSelectionSet& current, YUxEvent* event);
    static void GetTSplineVertices(QVxSelectorState* state, const SmartPtr<VOxSelection>& picked,
                                   const ZOxSelectionSet& current, YUxEvent* event);

    // --- Selections of faces
    static void RemoveDuplicates(const SmartPtr<ZOxSelectionSet>& selections); // keeps the first of each
    // On which most faces are selected; the first such body, or none.
    static TQuRef<KYxBody> GetMostSelectedBody(const std::vector<SmartPtr<ZOxSelection>>& selections);
    // Leaves selections on one body only: that of what the other set has more or less, or the most selected one. The
    // answer is this difference. An empty other set changes nothing, and the answer is a copy.
    static SmartPtr<ZOxSelectionSet> RemoveOffendingBodySelections(const SmartPtr<ZOxSelectionSet>& selections,
                                                                   const SmartPtr<ZOxSelectionSet>& other);

    // --- For other modules
    static CString LoadQvString(UINT id);
};

void ShellOpenFolderAndSelect(const std::wstring& path);
