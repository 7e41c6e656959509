// Stands in for the parts of the text formatting dialog that are being written. What another source defines wins.
#include "Command/Text/TextFormater.h"

// A weak definition gives way at link time to an ordinary one with the same signature, so a method
// can be defined in another source without touching this list. OnSelectStack here, for example,
// yields to the one in TextFormaterLayout.cpp. A mismatch in parameters or const makes a different
// symbol, and nothing is replaced. The linker also does not pull a member out of a static library
// just to replace a weak symbol it already has, so link the overriding source as an object file.
#define LATER __attribute__((weak))

// Returns an empty list, so a loop over the categories runs zero times; an index into the result
// needs a check of its size first.
LATER std::vector<int> QVxTextFormater::GetParamCategories() const
{
    return {};
}
LATER std::vector<int> QVxTextFormater::GetParamIDs() const
{
    return {};
}
// Empty braces value-initialise the return type, which for int is 0. The height is not read: 240
// gives 0, zoomed or not.
LATER int QVxTextFormater::ConvertMappedHeightToTwips(int height, bool isZoomed)
{
    return {};
}
// Written as 1 because empty braces would give 0. A factor of 1 leaves a size unchanged whether it
// is multiplied or divided by it, while 0 would wipe out the one and break the other.
LATER double QVxTextFormater::GetCurrZoomFactor() const
{
    return 1;
}
// Gives 0 on each call, so two calls do not yield distinct ids.
LATER uint16_t QVxTextFormater::GetNextFieldID()
{
    return {};
}
// Returns false and leaves color as the caller had it. Read color only after a true result, or
// initialise it beforehand.
LATER bool QVxTextFormater::GetPasteSetting(COLORREF& color) const
{
    return {};
}
// The result is 0 and not the size passed in: 12 gives 0. Code that stores the result as the
// current size would store 0.
LATER double QVxTextFormater::SetFontSize(double size)
{
    return {};
}
LATER std::vector<QVxBitmapMenu::BitmapInfo> QVxTextFormater::CreateAnnoChildEntries()
{
    return {};
}
LATER void QVxTextFormater::UpdateControl(bool reload) {}
LATER void QVxTextFormater::UpdateOutputString() {}
LATER void QVxTextFormater::UpdateKYxStringFromRichEditControl() {}
// The handlers in TextFormaterLayout.cpp call this after they change the text or a setting. With
// this empty body those calls have no effect, and the change itself still stands.
LATER void QVxTextFormater::InvalidatePreview() {}
LATER void QVxTextFormater::UpdatePreview() {}
LATER void QVxTextFormater::SetupTextFieldPresetData() {}
// Zero means that no option bit is set.
LATER uint32_t QVxTextFormater::GetColorOptions() const
{
    return {};
}
// Zero as a COLORREF is RGB(0, 0, 0), plain black; it is not a marker for "no colour". Both the
// colour and the by-layer flag are ignored.
LATER COLORREF QVxTextFormater::GetTextColorRef(const JOxColor& color, bool isByLayer) const
{
    return {};
}
LATER void QVxTextFormater::FillCategoryList(YAZxRep* model) {}
// Reports false and neither keeps nor deletes the field, so whoever owned it before the call still
// does.
LATER bool QVxTextFormater::InsertInternalParamField(KYxTextField* field, const RichStringFrag& fragment)
{
    return {};
}
LATER void QVxTextFormater::SetCharFormat(const CHARFORMAT2W& format) {}
LATER void QVxTextFormater::SetDefaultCharFormat() {}
LATER void QVxTextFormater::OnSelectFontAttr(uint32_t mask, uint32_t effect) {}
// Neither the button nor *result is written, so the value the caller put into *result stands. The
// same holds for the empty notification handlers below.
LATER void QVxTextFormater::FollowEffect(QojButton& button, LRESULT* result) {}
LATER void QVxTextFormater::OnNotifyBold(NMHDR* header, LRESULT* result) {}
LATER void QVxTextFormater::OnNotifyItalic(NMHDR* header, LRESULT* result) {}
LATER void QVxTextFormater::OnNotifyUnderline(NMHDR* header, LRESULT* result) {}
LATER void QVxTextFormater::OnNotifyStrikethrough(NMHDR* header, LRESULT* result) {}
LATER void QVxTextFormater::OnUpdateCharEffect(CCmdUI* ui, uint32_t mask, uint32_t effect) {}
LATER void QVxTextFormater::OnSelectFontName() {}
LATER void QVxTextFormater::OnCloseFontNameList() {}
LATER void QVxTextFormater::OnSelectFontSize() {}
// OnSetValueHandler calls this with the value from the font size control and then invalidates the
// preview, so the body need not do that for this path.
LATER void QVxTextFormater::ApplyFontSize(double size) {}
LATER void QVxTextFormater::UpdateFontNameSize() {}
LATER void QVxTextFormater::OnTextAreaSetFocus() {}
LATER void QVxTextFormater::OnTextAreaKillFocus() {}
LATER void QVxTextFormater::InitTextStyleControl() {}
LATER void QVxTextFormater::OnSelchangeStyle() {}
LATER void QVxTextFormater::UpdateRichEditControl() {}
LATER void QVxTextFormater::OnSelChangeColor() {}
LATER void QVxTextFormater::OnTextfill() {}
LATER void QVxTextFormater::RecolorText() {}
LATER void QVxTextFormater::HighlightFields() {}
LATER void QVxTextFormater::InitTextCaseControl() {}
LATER void QVxTextFormater::OnTextCaseUppercase() {}
LATER void QVxTextFormater::OnTextCaseLowercase() {}
LATER void QVxTextFormater::OnTextCaseTitlecase() {}
// FALSE tells the caller that the picked character was not dealt with; the pointer is not
// followed, so null does no harm here.
LATER BOOL QVxTextFormater::OnPickedCharacter(QVxCharDesc* character)
{
    return {};
}
// OnPickedBitmap in TextFormaterLayout.cpp returns this result for a popup that is neither the
// rotations nor the frames, so FALSE from here becomes its own answer.
LATER BOOL QVxTextFormater::OnPickedAnnotation(UINT bitmapId)
{
    return {};
}
LATER void QVxTextFormater::OnClickedAnnotation() {}
LATER void QVxTextFormater::UpdateAnnotationDropDown(bool force) {}
LATER void QVxTextFormater::SetHorizontalJustification(int justification) {}
LATER void QVxTextFormater::SetVerticalJustification(int justification) {}
LATER void QVxTextFormater::OnLeftJustified() {}
LATER void QVxTextFormater::OnCenterJustified() {}
LATER void QVxTextFormater::OnRightJustified() {}
LATER void QVxTextFormater::OnTopJustified() {}
LATER void QVxTextFormater::OnMiddleJustified() {}
LATER void QVxTextFormater::OnBottomJustified() {}
LATER void QVxTextFormater::OnBaselineJustified() {}
LATER void QVxTextFormater::UpdateHorizontalControls() {}
// OnSingleLine calls this right after it has moved the text off the baseline, so an implementation
// can read the new vertical setting from the string's look.
LATER void QVxTextFormater::UpdateVerticalControls() {}
LATER void QVxTextFormater::UpdateRichEditControlTextAlignWithString() {}
// Called first in DisableControls, before the box, single line and fit controls are set up.
LATER void QVxTextFormater::DisableJustification() {}
LATER void QVxTextFormater::UpdateString() {}
LATER void QVxTextFormater::SetParagraphFormats() {}
LATER void QVxTextFormater::ReplaceEditText(const CString& text, bool canUndo) {}
LATER void QVxTextFormater::OnUpdateVal() {}
LATER void QVxTextFormater::ReleasePastedText(long length) {}
LATER void QVxTextFormater::OnNotifyEditChange(NMHDR* header, LRESULT* result) {}
LATER void QVxTextFormater::OnSelChangeEdit(NMHDR* header, LRESULT* result) {}
LATER void QVxTextFormater::OnProtected(NMHDR* header, LRESULT* result) {}
LATER void QVxTextFormater::OnNotifyCopyCut(NMHDR* header, LRESULT* result) {}
LATER void QVxTextFormater::OnNotifyPaste(NMHDR* header, LRESULT* result) {}
LATER void QVxTextFormater::OnDragDropRichEdit(NMHDR* header, LRESULT* result) {}
LATER void QVxTextFormater::OnNotifyUndo(NMHDR* header, LRESULT* result) {}
LATER void QVxTextFormater::StartPreview() {}
LATER void QVxTextFormater::StopPreview() {}
LATER void QVxTextFormater::SuspendPreview() {}
// False whatever StartPreview, StopPreview and SuspendPreview were asked to do, as those bodies
// record nothing.
LATER bool QVxTextFormater::IsPreviewRunning() const
{
    return {};
}
LATER void QVxTextFormater::OnSelectStack() {}
LATER void QVxTextFormater::OnStackProperties(NMHDR* header, LRESULT* result) {}
LATER void QVxTextFormater::OnUpdateStack(CCmdUI* ui) {}
LATER void QVxTextFormater::OnSelectBullet() {}
LATER void QVxTextFormater::OnUpdateBullet(CCmdUI* ui) {}
LATER void QVxTextFormater::OnNumberingClick() {}
LATER void QVxTextFormater::OnUpdateNumbering(CCmdUI* ui) {}
LATER void QVxTextFormater::OnTextbox() {}
LATER void QVxTextFormater::OnSingleLine() {}
LATER void QVxTextFormater::OnFitText() {}
LATER void QVxTextFormater::OnChangeAspectRatio() {}
// FALSE without a look at the popup. The definition in TextFormaterLayout.cpp tells rotations,
// frames and annotations apart and takes the place of this one.
LATER BOOL QVxTextFormater::OnPickedBitmap(QVxPickedBitmap* picked)
{
    return {};
}
// Returns FALSE and leaves the header's value list and *result as they came in.
LATER BOOL QVxTextFormater::OnGetMRUValues_RotateAngle(NMHDR* header, LRESULT* result)
{
    return {};
}
// Returns 0 and does not touch the message data, so its handled flag keeps the sender's value.
LATER LRESULT QVxTextFormater::OnSetValueHandler(WPARAM id, LPARAM data)
{
    return {};
}
LATER LRESULT QVxTextFormater::OnSkipValidateHandler(WPARAM id, LPARAM data)
{
    return {};
}
LATER void QVxTextFormater::FitText() {}
LATER void QVxTextFormater::UpdateWidthFactors() {}
LATER void QVxTextFormater::UpdateRotation() {}
LATER void QVxTextFormater::DisableControls() {}
LATER void QVxTextFormater::HideControls() {}
LATER void QVxTextFormater::InitLineSpaceControl() {}
LATER BOOL QVxTextFormater::OnLineSpaceCmd(UINT id)
{
    return {};
}
LATER void QVxTextFormater::OnUpdateCmdUI_LineSpace(CCmdUI* ui) {}
LATER void QVxTextFormater::OnSelectLSType() {}
LATER void QVxTextFormater::OnApplyLSValue() {}
LATER void QVxTextFormater::ShowLineSpacing() {}
LATER void QVxTextFormater::ApplyLineSpacing() {}
// OnSingleLine and DisableControls pass false for single-line text. DisableControls may call it
// twice in a row with different values, so the last call has to win.
LATER void QVxTextFormater::EnableLineSpaceControl(bool enable) {}
LATER void QVxTextFormater::UpdateRichEditControlParaFormatToMatchLineSpacing() {}
LATER void QVxTextFormater::InitPropertyControls() {}
// With false from both this and IsValueTextCategory, a category counts as neither a parameter nor
// value text.
LATER bool QVxTextFormater::IsParameterCategory(int category)
{
    return {};
}
LATER bool QVxTextFormater::IsValueTextCategory(int category)
{
    return {};
}
// Gives 0 and not a negative number, so a test for "nothing selected" by sign does not catch it.
LATER int QVxTextFormater::GetSelectedCategory() const
{
    return {};
}
// Null, so callers have to check the pointer before they read a source through it.
LATER const QVxTextFormater::PropertySourceItem* QVxTextFormater::GetSelectedSource() const
{
    return {};
}
// Also 0, which as an index would name the first entry; check it against the size of the list
// before use.
LATER int QVxTextFormater::FindModelSource() const
{
    return {};
}
LATER void QVxTextFormater::InitPropNames(int category) {}
LATER std::vector<QVxPropertySources::Property> QVxTextFormater::GetPropertyNames(int category)
{
    return {};
}
LATER void QVxTextFormater::PopulateSourcesList() {}
LATER void QVxTextFormater::OnSelectParamCat() {}
LATER void QVxTextFormater::OnSelectParaComponent() {}
LATER void QVxTextFormater::OnSelectPropName() {}
LATER void QVxTextFormater::OnChangeParamDef(int category) {}
LATER void QVxTextFormater::ShowValueText() {}
LATER bool QVxTextFormater::IsUndefinedSourceAllowed() const
{
    return {};
}
LATER bool QVxTextFormater::IsUndefinedSourceSelected() const
{
    return {};
}
LATER void QVxTextFormater::EnablePropNameCombo(bool show) {}
LATER void QVxTextFormater::UpdateInsertTextFieldBtnEnabledState() {}
LATER void QVxTextFormater::EnableInsertTextFieldBtn(bool enable) {}
LATER void QVxTextFormater::OnRowPickerClick() {}
LATER void QVxTextFormater::UpdateSourceComboboxCueBanner() {}
LATER void QVxTextFormater::UpdateSourceRowPickerVisibility() {}
LATER void QVxTextFormater::PopulateParameterSources(int category) {}
// Returns a value-initialised reference for any entry, with no check of the entry's range.
LATER TQuRef<KYxFragment> QVxTextFormater::GetParameterOwner(int entry) const
{
    return {};
}
LATER void QVxTextFormater::SelectParameterSource() {}
LATER bool QVxTextFormater::PopulateParaList()
{
    return {};
}
// An empty string for any parameter; neither the number nor the display settings are read.
LATER std::wstring QVxTextFormater::GetParameterText(const KYxReal& parameter,
                                                     const KYxUnitDisplaySettings& display) const
{
    return {};
}
LATER void QVxTextFormater::ChooseParameter(int entry) {}
// Gives 0 for any name, found or not, so the result alone does not prove that the parameter
// exists.
LATER int QVxTextFormater::FindParameter(const std::wstring& name) const
{
    return {};
}
LATER void QVxTextFormater::SelectParaSource(int category) {}
LATER void QVxTextFormater::UpdateParameterControls() {}
LATER void QVxTextFormater::OnSelectParaValue() {}
LATER void QVxTextFormater::OnSelectParaPrecision() {}
LATER void QVxTextFormater::InsertParameter() {}
LATER void QVxTextFormater::UpdateParameterFieldControls(const KYxFieldInfo& info) {}
LATER void QVxTextFormater::OnInsertTextField() {}
// Returns false without writing start, end or replacesText. A caller may use the three only after
// true, unless it has initialised them itself.
LATER bool QVxTextFormater::PrepareForFieldInsert(int& start, int& end, bool& replacesText)
{
    return {};
}
// The field is taken over by value. As nothing here moves it on, it is destroyed with the
// parameter, and a raw pointer that the caller kept to it then dangles.
LATER void QVxTextFormater::InsertField(std::unique_ptr<KYxTextField> field, bool replacesText) {}
LATER void QVxTextFormater::InsertValueText(bool replacesText) {}
LATER void QVxTextFormater::FinishInsertion(const CHARFORMAT2W& typed, bool replacesText) {}
LATER void QVxTextFormater::GoOnTyping(CHARFORMAT2W format) {}
// Null means that there is no new field to go on with, so the result must be checked before it is
// used.
LATER KYxTextField* QVxTextFormater::InsertInternalParam(const std::wstring& code, KYxTextField::EFieldType type)
{
    return {};
}
LATER void QVxTextFormater::UpdateFieldControls(const KYxFieldInfo* info) {}
LATER bool QVxTextFormater::SelectFieldCategory(const KYxFieldInfo& info)
{
    return {};
}
LATER void QVxTextFormater::SelectFieldProperty(const KYxFieldInfo& info) {}
LATER bool QVxTextFormater::FieldMatchesPropertySource(const KYxFieldInfo& info, const PropertySourceItem& source) const
{
    return {};
}
LATER void QVxTextFormater::OnTextFieldSelected(NMHDR* header, LRESULT* result) {}
LATER void QVxTextFormater::OnTextFieldUnSelected(NMHDR* header, LRESULT* result) {}
// Null reads as "no field selected", and GetSelectedTextFieldInfo gives the same answer, so the
// two agree.
LATER KYxTextField* QVxTextFormater::GetSelectedTextField() const
{
    return {};
}
LATER KYxFieldInfo* QVxTextFormater::GetSelectedTextFieldInfo() const
{
    return {};
}
LATER LRESULT QVxTextFormater::OnCustomCtxMenuActivate(WPARAM menu, LPARAM lParam)
{
    return {};
}
LATER void QVxTextFormater::OnClickedHyperlinkBtn() {}
LATER void QVxTextFormater::OnClickedHyperlinkText(NMHDR* header, LRESULT* result) {}
// This and the four hyperlink handlers after it return 0 and read neither parameter, so whatever
// the message carries is left alone, ownership included.
LATER LRESULT QVxTextFormater::OnRichEditInsertHyperlinkParameter(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LATER LRESULT QVxTextFormater::OnRichEditEditHyperlinkParameter(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LATER LRESULT QVxTextFormater::OnRichEditOpenHyperlinkParameter(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LATER LRESULT QVxTextFormater::OnRichEditCopyHyperlinkParameter(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LATER LRESULT QVxTextFormater::OnRichEditRemoveHyperlinkParameter(WPARAM wParam, LPARAM lParam)
{
    return {};
}
// Returns null and leaves text and address unchanged; they are not cleared, so old contents in the
// caller's strings survive.
LATER KYxTextField* QVxTextFormater::GetHyperlinkDataFromSelectedField(std::wstring& text, std::wstring& address) const
{
    return {};
}
LATER void QVxTextFormater::AskForHyperlink(KYxTextField* field, const std::wstring& text, const std::wstring& address)
{
}
LATER void QVxTextFormater::InsertNewHyperlinkParameter(const std::wstring& text, const std::wstring& address) {}
LATER void QVxTextFormater::EditHyperlinkParameter(const std::wstring& text, const std::wstring& address) {}
LATER void QVxTextFormater::RemoveHyperlinkParameter() {}
LATER void QVxTextFormater::SelectWholeField() {}
LATER void QVxTextFormater::SetRangeHyperlinkFromField(const KYxTextField& field, long start, long end) {}
LATER void QVxTextFormater::UpdateHyperlinkButton(bool enable, bool force) {}
// The preset handlers from here to OnPresetSupportPostCreate answer 0 and do not look at wParam or
// lParam. A sender that reads the answer as a yes or no gets a no.
LATER LRESULT QVxTextFormater::OnBeginApplyingPreset(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LATER LRESULT QVxTextFormater::OnEndApplyingPreset(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LATER LRESULT QVxTextFormater::OnValidatePreset(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LATER LRESULT QVxTextFormater::OnBeginRenamePreset(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LATER LRESULT QVxTextFormater::OnBeginSavePreset(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LATER LRESULT QVxTextFormater::OnEndRenamePreset(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LATER LRESULT QVxTextFormater::OnSuggestPresetName(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LATER LRESULT QVxTextFormater::OnControlPreLoadFromPreset(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LATER LRESULT QVxTextFormater::OnControlPreCommitAllToPreset(WPARAM wParam, LPARAM lParam)
{
    return {};
}
LATER LRESULT QVxTextFormater::OnPresetSupportPostCreate(WPARAM wParam, LPARAM lParam)
{
    return {};
}
// An empty list of plain pointers. The element type carries no ownership, so a caller must not
// delete what it finds in the list.
LATER std::vector<QVxTextFormaterData*> QVxTextFormater::GetPresetData() const
{
    return {};
}
LATER void QVxTextFormater::OnCustomDataChange(UINT controlId) {}
LATER void QVxTextFormater::SaveTextFieldPresetData(bool withAnnotations) {}
LATER void QVxTextFormater::SaveRichTextAreaToPreset() {}
LATER void QVxTextFormater::ConvertDefaultToEmptyPresetValues(bool force) {}
LATER void QVxTextFormater::ShowString() {}
LATER void QVxTextFormater::AutoZoom(float extraHeight) {}
LATER void QVxTextFormater::OnZoomIn() {}
LATER void QVxTextFormater::OnZoomOut() {}
LATER void QVxTextFormater::SetZoomLevel(int level) {}
LATER void QVxTextFormater::ZoomTextArea(double oldFactor, double newFactor) {}
LATER void QVxTextFormater::ComputeMaxLineWidth() {}
LATER void QVxTextFormater::FitControlToWidth() {}
LATER void QVxTextFormater::ScrollAllTextVisible() {}

// False means that no text was delivered, and the caller's string keeps its contents. The
// parameter is unnamed because the body does not use it.
LATER bool QVxFullCachedRichText::GetText(CString&) const
{
    return false;
}
// False tells the caller that the text was not taken; nothing is cached for a later GetText.
LATER bool QVxFullCachedRichText::SetText(const CString&)
{
    return false;
}
LATER void QVxFullCachedRichText::UIA_OnCreate() {}
// Hands MFC the map of the base class, so message lookup starts there and this class adds no
// entries of its own. Empty braces would return null, and MFC follows this pointer when it looks
// for a handler.
LATER const AFX_MSGMAP* QVxFullCachedRichText::GetThisMessageMap()
{
    return QVxRichEditCtrl::GetThisMessageMap();
}
