// How a document wants to be saved.
#pragma once

class ZOxQojSaveFileOptions
{
public:
    enum EThumbnail
    {
        ActiveView = 1,
        IsometricView = 2,
    };

    EThumbnail GetThumbnailOption() const { return m_thumbnail; }

    // --- For other modules
    void SetThumbnailOption(EThumbnail thumbnail) { m_thumbnail = thumbnail; }

private:
    EThumbnail m_thumbnail = ActiveView;
};
