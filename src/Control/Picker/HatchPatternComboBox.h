// Picks one of the hatch patterns that a document offers. Its last entry opens the dialog in which there are more.
#pragma once

#include "Control/Picker/SelectHatchPatternDlg.h"

class HatchPatternComboBox : public ZOxComboBox, public IQVxSelectHatchPatternDlgParent
{
    DECLARE_MESSAGE_MAP()

public:
    // Codes of WM_COMMAND that the parent hears beside those of all combo boxes.
    enum Notification : int
    {
        ListLoaded = 0x401,        // for the first time
        PatternsMayDiffer = 0x402, // after the dialog, or after SetPatternsAsOffered
        PatternsChanging = 0x6E,
        PatternsChanged = 0x6F,
    };

    // The preview, which may be null, shows the chosen pattern. `onLoaded` is called whenever the list is new,
    // and may add entries.
    explicit HatchPatternComboBox(ZOxSceneDoc* document, HatchPreviewCtrl* preview = nullptr,
                                  std::function<void()> onLoaded = {});
    ~HatchPatternComboBox() override;

    void SetDoc(ZOxSceneDoc* document, uint32_t pattern);
    void SetDefaultPattern(uint32_t pattern);
    void LoadHatchPatterns();

    uint32_t GetPattern() const { return m_current; }
    bool GetPattern(KUxHatchPattern& pattern) const;
    bool IsSolidPattern() const;

    // Offers these too. False when nothing has changed.
    bool SetPatternsAsOffered(const std::vector<uint32_t>& ids);

protected:
    void PreSubclassWindow() override;

private:
    void OnPatternsChanging() override { Tell(PatternsChanging); }
    void OnPatternsChanged() override { Tell(PatternsChanged); }
    void Tell(Notification code) const;
    void TellLater(Notification code) const;

    LRESULT OnReady(WPARAM, LPARAM);
    BOOL OnSelChange();
    bool SelectInDialog(); // false: another pattern was chosen
    void ShowCurrent();
    void UpdatePreview();

    static std::vector<HatchPatternComboBox*>& GetAll();
    static void LoadAll();

    ZOxSceneDoc* m_document;
    uint32_t m_current = 1;
    KUxHatchPatternManager* m_manager; // null without a document
    HatchPreviewCtrl* const m_preview;
    const std::function<void()> m_onLoaded;
};
