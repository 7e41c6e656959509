// The user's preferences, in groups. They are kept in the registry, so that they last and all parts agree at once.
#pragma once

#include "Windows/Types.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOUI/Resources.h"

#include <string>
#include <string_view>
#include <vector>

// The values of a group, below the application's preferences key. What was never set has the default that is asked
// with.
class ZOxPreferenceGroup
{
public:
    explicit ZOxPreferenceGroup(std::wstring name) : m_name(std::move(name)) {}

protected:
    uint32_t GetNumber(std::wstring_view name, uint32_t otherwise) const;
    void SetNumber(std::wstring_view name, uint32_t value);
    std::wstring GetText(std::wstring_view name, std::wstring_view otherwise = {}) const;
    void SetText(std::wstring_view name, std::wstring_view value);
    std::vector<std::wstring> GetTexts(std::wstring_view name) const;
    void SetTexts(std::wstring_view name, std::vector<std::wstring> values);
    bool GetFlag(std::wstring_view name, bool otherwise) const { return GetNumber(name, otherwise) != 0; }
    void SetFlag(std::wstring_view name, bool value) { SetNumber(name, value); }

private:
    std::wstring GetKey() const;

    std::wstring m_name;
};

class ZOxSelectionPreferences : public ZOxPreferenceGroup
{
public:
    ZOxSelectionPreferences() : ZOxPreferenceGroup(L"Selection") {}

    bool GetEnablePrehighlight() const { return GetFlag(L"Prehighlight", true); }
    void SetEnablePrehighlight(bool enable) { SetFlag(L"Prehighlight", enable); }
    UINT GetHoverTimeMilliSeconds() const { return GetNumber(L"HoverTime", 1000); } // until Select Other; 0: never
    uint16_t GetVelocityTolerance() const { return uint16_t(GetNumber(L"VelocityTolerance", 0)); } // pixels per second
    void SetVelocityTolerance(uint16_t tolerance) { SetNumber(L"VelocityTolerance", tolerance); }
};

class ZOxPartPreferences : public ZOxPreferenceGroup
{
public:
    ZOxPartPreferences() : ZOxPreferenceGroup(L"Part") {}

    bool GetRepeatCommand() const { return GetFlag(L"RepeatCommand", false); } // a work-feature command starts again
    void SetRepeatCommand(bool repeat) { SetFlag(L"RepeatCommand", repeat); }
    bool GetLoopSelect() const { return GetFlag(L"LoopSelect", false); }
    void SetLoopSelect(bool select) { SetFlag(L"LoopSelect", select); }
    bool GetChainSelect() const { return GetFlag(L"ChainSelect", false); }
    void SetChainSelect(bool select) { SetFlag(L"ChainSelect", select); }
    bool GetExtendedNames() const { return GetFlag(L"ExtendedNames", false); } // with dimensions, in the browser
    void SetExtendedNames(bool extended) { SetFlag(L"ExtendedNames", extended); }
    bool GetKeepDragPending() const { return GetFlag(L"KeepDragPending", false); } // a finished triad drag
    void SetKeepDragPending(bool keep) { SetFlag(L"KeepDragPending", keep); }
};

class ZOxTranscriptPreferences : public ZOxPreferenceGroup
{
public:
    ZOxTranscriptPreferences() : ZOxPreferenceGroup(L"Transcript") {}

    bool GetTranscripting() const { return GetFlag(L"Transcripting", false); }
    std::wstring GetTranscriptDir() const { return GetText(L"Folder"); }
    void SetTranscriptDir(std::wstring_view folder) { SetText(L"Folder", folder); }
    bool GetShowCoordinates() const { return GetFlag(L"ShowCoordinates", false); } // of the cursor, in the status bar
};

class ZOxWindowPreferences : public ZOxPreferenceGroup
{
public:
    ZOxWindowPreferences() : ZOxPreferenceGroup(L"Window") {}

    bool GetAllowAutoscrollInBrowser() const { return GetFlag(L"AutoscrollInBrowser", true); }
    void SetAllowAutoscrollInBrowser(bool allow) { SetFlag(L"AutoscrollInBrowser", allow); }
    bool GetAutoExpandRepresentations() const { return GetFlag(L"AutoExpandRepresentations", false); }
    void SetAutoExpandRepresentations(bool expand) { SetFlag(L"AutoExpandRepresentations", expand); }
    bool GetHideBlueDots() const { return GetFlag(L"HideBlueDots", false); }
    void SetHideBlueDots(bool hide) { SetFlag(L"HideBlueDots", hide); }
};

class ZOxRibbonPreferences : public ZOxPreferenceGroup
{
public:
    ZOxRibbonPreferences() : ZOxPreferenceGroup(L"UI") {}

    bool GetShowTooltips() const { return GetFlag(L"ShowTooltips", true); }
    void SetShowTooltips(bool show) { SetFlag(L"ShowTooltips", show); }
    uint32_t GetSpecialCharacter() const { return GetNumber(L"SpecialCharacter", 0); } // the one that was chosen last
    void SetSpecialCharacter(uint32_t character) { SetNumber(L"SpecialCharacter", character); }
    uint32_t GetInputOptions() const { return GetNumber(L"InputOptions", 0); } // see WAxUtils
    void SetInputOptions(uint32_t options) { SetNumber(L"InputOptions", options); }
    uint32_t GetIconTheme() const { return GetNumber(L"IconTheme", 0); }
    void SetIconTheme(uint32_t theme) { SetNumber(L"IconTheme", theme); }
};

class ZOxHUDPreferences : public ZOxPreferenceGroup
{
public:
    ZOxHUDPreferences() : ZOxPreferenceGroup(L"HeadsUpDisplay") {}

    bool GetHUDShowPrompting() const { return GetFlag(L"ShowPrompting", true); }
    void SetHUDShowPrompting(bool show) { SetFlag(L"ShowPrompting", show); }
};

// Values that the user wants offered wherever one of the kind is typed.
class ZOxMostRecentValuePreferences : public ZOxPreferenceGroup
{
public:
    ZOxMostRecentValuePreferences() : ZOxPreferenceGroup(L"RecentValues") {}

    std::vector<std::wstring> GetLinearMRV() const { return GetTexts(L"Linear"); }
    void SetLinearMRV(std::vector<std::wstring> values) { SetTexts(L"Linear", std::move(values)); }
    std::vector<std::wstring> GetAngularMRV() const { return GetTexts(L"Angular"); }
    std::vector<std::wstring> GetRadialMRV() const { return GetTexts(L"Radial"); }
};

class VOxDisplayPreferences : public ZOxPreferenceGroup
{
public:
    VOxDisplayPreferences() : ZOxPreferenceGroup(L"Display") {}

    double GetTriadSizeScale() const { return GetNumber(L"TriadSize", 100) / 100.0; }
    double GetScreenSpaceScale() const { return GetNumber(L"ScreenSpaceScale", 100) / 100.0; } // of what keeps its size
    std::wstring GetApplicationFont() const { return GetText(L"Font", L"Sans"); }              // the face of new texts
    void SetApplicationFont(std::wstring_view face) { SetText(L"Font", face); }
    uint32_t GetApplicationFontSize() const { return GetNumber(L"FontSize", 9); } // points
    void SetApplicationFontSize(uint32_t size) { SetNumber(L"FontSize", size); }
    std::wstring GetIBLEnvironmentDir() const; // of what can light views; ends with a separator
    void SetIBLEnvironmentDir(std::wstring_view folder) { SetText(L"EnvironmentFolder", folder); }
    uint32_t GetManipulatorStyle(); // of grips in the scene; 1 is entered when there is none

    // --- How the user moves the camera
    static VOxDisplayPreferences* GetDisplayPreferences(); // those of the application
    enum EViewCommandOption
    {
        ZoomToCursor = 0,
        ReverseZoomDirection = 1, // wheel away from the user, mouse up: nearer
    };
    bool GetViewCommandOption(int option) const { return GetFlag(kViewCommandOptions[option], true); }
    int GetReverseZoomDirection() const { return GetViewCommandOption(ReverseZoomDirection); }
    double GetWheelZoomSpeed() const { return GetNumber(L"WheelZoomSpeed", 100) / 100.0; }
    bool GetAnimateMousewheel() const { return GetFlag(L"Animate Mousewheel", true); }
    // Seconds from one standard view to another; nothing travels when it isn't positive.
    double GetCameraTransitionTime() const { return int32_t(GetNumber(L"CameraTransitionTime", 300)) / 1000.0; }
    void SetCameraTransitionTime(double seconds) { SetNumber(L"CameraTransitionTime", int32_t(seconds * 1000)); }
    bool IsViewMinimumRotation() const { return GetFlag(L"MinimumRotation", true); } // turns no farther than it must
    void SetViewMinimumRotation(bool on) { SetFlag(L"MinimumRotation", on); }
    bool GetConstrainedOrbit() const { return GetFlag(L"ConstrainedOrbit", false); } // what is up stays up
    void SetConstrainedOrbit(bool on) { SetFlag(L"ConstrainedOrbit", on); }
    bool GetEnableGlassCube() const { return GetFlag(L"GlassCube", true); }
    void SetEnableGlassCube(bool on) { SetFlag(L"GlassCube", on); }
    bool GetTrackSelection() const { return GetFlag(L"TrackSelection", true); } // a 3D mouse turns about what is seen
    // The command that a drag with the middle button works as.
    UINT GetMiddleMouseButton() const { return GetNumber(L"MiddleMouseButton", ID_PAN); }
    UINT GetShiftMiddleMouseButton() const { return GetNumber(L"ShiftMiddleMouseButton", ID_ROTATE); }
    UINT GetCtrlMiddleMouseButton() const { return GetNumber(L"CtrlMiddleMouseButton", ID_ZOOM); }
    // Which bodies get new meshes when somebody asks for them: all, those that the document shows, or, without both,
    // those of which the view shows something.
    bool GetRefacetAllBodies() const { return GetFlag(L"RefacetAllBodies", false); }
    void SetRefacetAllBodies(bool on) { SetFlag(L"RefacetAllBodies", on); }
    bool GetRefacetAllFaces() const { return GetFlag(L"RefacetAllFaces", false); }
    void SetRefacetAllFaces(bool on) { SetFlag(L"RefacetAllFaces", on); }
    bool GetMMBUseOptimizedOrbit() const { return GetFlag(L"OptimizedOrbit", false); }

private:
    static constexpr const wchar_t* kViewCommandOptions[] = {L"ZoomToCursor", L"ReverseZoomDirection"};
};

// Where the files of the user's project are.
class ZOxProjectPreferences : public ZOxPreferenceGroup
{
public:
    ZOxProjectPreferences() : ZOxPreferenceGroup(L"Project") {}

    std::wstring GetName() const { return GetText(L"Name", L"Default"); }
    void SetName(std::wstring_view name) { SetText(L"Name", name); }
    std::vector<std::wstring> GetLocations() const { return GetTexts(L"Locations"); } // folders, the workspace first
    void SetLocations(std::vector<std::wstring> folders) { SetTexts(L"Locations", std::move(folders)); }
};

class ZOxFilePreferences : public ZOxPreferenceGroup
{
public:
    ZOxFilePreferences() : ZOxPreferenceGroup(L"Files") {}

    // Of the templates for new documents: at first those that come with the application. Empty: there are none.
    std::wstring GetTemplateDir() const;
    void SetTemplateDir(std::wstring_view folder) { SetText(L"Templates", folder); }
};

class ZOxColorSchemePreferences : public ZOxPreferenceGroup
{
public:
    ZOxColorSchemePreferences();

    // The first scheme is the application's own, for when the chosen one is gone. Users choose among the others.
    std::vector<ZOxColorScheme>& GetColorSchemes() { return m_schemes; }
    const std::vector<ZOxColorScheme>& GetColorSchemes() const { return m_schemes; }
    uint32_t GetCurrentSchemeIndex() const { return GetNumber(L"Scheme", 1); }
    void SetCurrentSchemeIndex(uint32_t index) { SetNumber(L"Scheme", index); }
    const ZOxColorScheme* GetCurrentScheme() const;

    // What lies behind the model: a picture, a gradient or, without both, one colour.
    bool UseGradient() const { return GetFlag(L"Gradient", true); }
    void UseGradient(bool use) { SetFlag(L"Gradient", use); }
    bool UseBackgroundTexturePath() const { return GetFlag(L"BackgroundImage", false); }
    void UseBackgroundTexturePath(bool use) { SetFlag(L"BackgroundImage", use); }
    bool ShowsBackgroundImage() const // if the scheme has one; otherwise its colours are seen
    {
        return UseBackgroundTexturePath() && !GetCurrentScheme()->GetImages().background.empty();
    }

    // Further pictures, on cut faces and around the model.
    bool UseSliceCapTexturePath() const { return GetFlag(L"SliceCapImage", false); }
    void UseSliceCapTexturePath(bool use) { SetFlag(L"SliceCapImage", use); }
    bool UseEnvironmentTexturePath() const { return GetFlag(L"EnvironmentImage", false); }
    void UseEnvironmentTexturePath(bool use) { SetFlag(L"EnvironmentImage", use); }
    bool UseCubeMapEnvironment() const { return GetFlag(L"CubeMap", false); }
    void UseCubeMapEnvironment(bool use) { SetFlag(L"CubeMap", use); }

    uint32_t GetApplicationTheme() const { return GetNumber(L"ApplicationTheme", 0); }
    void SetApplicationTheme(uint32_t theme) { SetNumber(L"ApplicationTheme", theme); }

private:
    std::vector<ZOxColorScheme> m_schemes;
};

// How an assembly looks while one of its components is edited: only that one is opaque, or all are.
class ZOxAssemblyPreferences : public ZOxPreferenceGroup
{
public:
    ZOxAssemblyPreferences() : ZOxPreferenceGroup(L"Assembly") {}

    bool AreAllComponentsOpaque() const { return GetFlag(L"AllOpaque", false); }
    void SetAllComponentsOpaque(bool opaque) { SetFlag(L"AllOpaque", opaque); }
    bool GetEnableAssemblyLite() const { return GetFlag(L"Lightweight", true); } // assemblies may be lightweight
};

class ZOxSpellCheckPreferences : public ZOxPreferenceGroup
{
public:
    ZOxSpellCheckPreferences() : ZOxPreferenceGroup(L"SpellCheck") {}

    bool GetSpellCheckEnabled() const { return GetFlag(L"Enabled", true); }
    void SetSpellCheckEnabled(bool enable) { SetFlag(L"Enabled", enable); }
    int GetSpellCheckDictionary() const { return int(GetNumber(L"Dictionary", 0)); } // the code of its language
    void SetSpellCheckDictionary(int code) { SetNumber(L"Dictionary", uint32_t(code)); }

    bool GetIgnoreCapitalizedWords() const { return GetFlag(L"IgnoreCapitalized", false); }
    void SetIgnoreCapitalizedWords(bool ignore) { SetFlag(L"IgnoreCapitalized", ignore); }
    bool GetIgnoreWordsWithNumbers() const { return GetFlag(L"IgnoreNumbers", true); }
    void SetIgnoreWordsWithNumbers(bool ignore) { SetFlag(L"IgnoreNumbers", ignore); }
    bool GetIgnoreUppercaseWords() const { return GetFlag(L"IgnoreUppercase", true); }
    void SetIgnoreUppercaseWords(bool ignore) { SetFlag(L"IgnoreUppercase", ignore); }
    bool GetIgnoreWordsWithMixedCase() const { return GetFlag(L"IgnoreMixedCase", false); }
    void SetIgnoreWordsWithMixedCase(bool ignore) { SetFlag(L"IgnoreMixedCase", ignore); }
    bool GetIgnoreWordsWithPunctuation() const { return GetFlag(L"IgnorePunctuation", false); }
    void SetIgnoreWordsWithPunctuation(bool ignore) { SetFlag(L"IgnorePunctuation", ignore); }

    // Folders end with a separator. The user's own words stand in one file, "Custom.cus" until another is chosen.
    std::wstring GetSpellCheckMainDictionaryFolderPath() const;
    void SetSpellCheckMainDictionaryFolderPath(std::wstring_view folder) { SetText(L"MainFolder", folder); }
    std::wstring GetSpellCheckCustomDictionaryFolderPath() const;
    void SetSpellCheckCustomDictionaryFolderPath(std::wstring_view folder) { SetText(L"CustomFolder", folder); }
    std::wstring GetSpellCheckCustomDictionaryPath() const;
    void SetSpellCheckCustomDictionaryPath(std::wstring_view path) { SetText(L"CustomDictionary", path); }
};

// What file prompts begin with.
class ZOxFileDialogPreferences : public ZOxPreferenceGroup
{
public:
    enum EKind
    {
        SaveCopy = 4,
    };

    ZOxFileDialogPreferences() : ZOxPreferenceGroup(L"FileDialogs") {}

    // The type of files that was chosen last, as the prompt shows it; empty: none was.
    std::wstring GetLastFilter(EKind kind) const { return GetText(L"Filter" + std::to_wstring(kind)); }
    void SetLastFilter(EKind kind, std::wstring_view filter) { SetText(L"Filter" + std::to_wstring(kind), filter); }
};

class ZOxSpellCheckUtil
{
public:
    static std::vector<std::wstring> GetCustomDictionaries(); // paths of those in the user's folder
};

class ZOxPreferences
{
public:
    ZOxSelectionPreferences* GetSelectionPreferences() { return &m_selection; }
    ZOxPartPreferences* GetPartPreferences() { return &m_part; }
    ZOxTranscriptPreferences* GetTranscriptPreferences() { return &m_transcript; }
    ZOxWindowPreferences* GetWindowPreferences() { return &m_window; }
    ZOxRibbonPreferences* GetUIPreferences() { return &m_ui; }
    ZOxHUDPreferences* GetHUDPreferences() { return &m_hud; }
    ZOxMostRecentValuePreferences* GetMostRecentValuePreferences() { return &m_recentValues; }
    VOxDisplayPreferences* GetDisplayPreferences() { return &m_display; }
    ZOxProjectPreferences* GetProjectPreferences() { return &m_project; }
    ZOxFilePreferences* GetFilePreferences() { return &m_files; }
    ZOxColorSchemePreferences* GetColorSchemePreferences() { return &m_colorScheme; }
    ZOxAssemblyPreferences* GetAssemblyPreferences() { return &m_assembly; }
    ZOxSpellCheckPreferences* GetSpellCheckPreferences() { return &m_spellCheck; }
    ZOxFileDialogPreferences* GetFileDialogPreferences() { return &m_fileDialogs; }

private:
    ZOxSelectionPreferences m_selection;
    ZOxPartPreferences m_part;
    ZOxTranscriptPreferences m_transcript;
    ZOxWindowPreferences m_window;
    ZOxRibbonPreferences m_ui;
    ZOxHUDPreferences m_hud;
    ZOxMostRecentValuePreferences m_recentValues;
    VOxDisplayPreferences m_display;
    ZOxProjectPreferences m_project;
    ZOxFilePreferences m_files;
    ZOxColorSchemePreferences m_colorScheme;
    ZOxAssemblyPreferences m_assembly;
    ZOxSpellCheckPreferences m_spellCheck;
    ZOxFileDialogPreferences m_fileDialogs;
};
