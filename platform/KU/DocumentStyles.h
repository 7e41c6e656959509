// What a document has of hatch patterns and line types beside the standard ones, and how it is looked at. It comes with
// the first change. Named styles live in collections, see KU/StylesManager.h.
#pragma once

#include "KU/HatchPattern.h"
#include "KU/LineType.h"
#include "KU/LocalStylesManager.h"
#include "tqu/Database.h"
#include "tqu/Value.h"

class KUxDocumentStyles : public TQuIDed
{
    TQU_META(KUxDocumentStyles)

public:
    static constexpr uint32_t kFirstOwnPattern = 100; // room for further standard ones
    static constexpr uint32_t kFirstOwnLineType = 30000;

    KUxDocumentStyles();
    ~KUxDocumentStyles() override;

    static TQuRef<KUxDocumentStyles> Of(const TQuDatabase& database); // empty: only the standard ones
    static KUxDocumentStyles& Need(TQuDatabase& database);            // for changing it

    // By id. A pattern that has the id of a standard one replaces it.
    const std::map<uint32_t, KUxHatchPattern>& GetHatchPatterns() const { return m_hatchPatterns.Get(); }
    void SetHatchPattern(const KUxHatchPattern& pattern) { m_hatchPatterns.Set(pattern.Id(), pattern); }
    const std::map<uint32_t, KUxLineType>& GetLineTypes() const { return m_lineTypes.Get(); }
    void SetLineType(const KUxLineType& type) { m_lineTypes.Set(type.Id(), type); }
    const std::vector<uint32_t>& GetLineColors() const { return m_lineColors.Get(); } // each a COLORREF
    void AddLineColor(uint32_t color) { m_lineColors.push_back(color); }

    // Null until somebody has chosen them.
    const std::vector<uint32_t>* GetOfferedHatches() const
    {
        return m_choosesHatches ? &m_offeredHatches.Get() : nullptr;
    }
    void SetOfferedHatches(std::vector<uint32_t> ids)
    {
        m_choosesHatches = true;
        m_offeredHatches = std::move(ids);
    }

    bool HasFront() const { return !m_front->isZeroLength(); } // otherwise that of every document
    const PkGeVector3d& GetFront() const { return m_front.Get(); }
    const PkGeVector3d& GetUp() const { return m_up.Get(); }
    void SetFront(const PkGeVector3d& front, const PkGeVector3d& up)
    {
        m_front = front;
        m_up = up;
    }
    std::optional<KUxHomeView> GetHomeView() const
    {
        return m_hasHomeView ? std::optional(m_homeView.Get()) : std::nullopt;
    }
    void SetHomeView(const KUxHomeView& home)
    {
        m_hasHomeView = true;
        m_homeView = home;
    }

    // Null until somebody has changed them.
    const KUxSceneOptions* GetSceneOptions() const { return m_hasSceneOptions ? &m_sceneOptions.Get() : nullptr; }
    void SetSceneOptions(const KUxSceneOptions& options)
    {
        m_hasSceneOptions = true;
        m_sceneOptions = options;
    }

protected:
    void OnErased() override;
    void OnRestored() override;

private:
    class Entry;

    TQuOrderedMap<uint32_t, KUxHatchPattern> m_hatchPatterns{this, "hatchPatterns"};
    TQuOrderedMap<uint32_t, KUxLineType> m_lineTypes{this, "lineTypes"};
    TQuVector<uint32_t> m_lineColors{this, "lineColors"};
    TQuValue<bool> m_choosesHatches{this, false, "choosesHatches"};
    TQuValue<std::vector<uint32_t>> m_offeredHatches{this, {}, "offeredHatches"};
    TQuValue<PkGeVector3d> m_front{this, {}, "front"};
    TQuValue<PkGeVector3d> m_up{this, {}, "up"};
    TQuValue<bool> m_hasHomeView{this, false, "hasHomeView"};
    TQuValue<KUxHomeView> m_homeView{this, {}, "homeView"};
    TQuValue<bool> m_hasSceneOptions{this, false, "hasSceneOptions"};
    TQuValue<KUxSceneOptions> m_sceneOptions{this, {}, "sceneOptions"};
    std::unique_ptr<Entry> m_entry; // by which the database finds it at once
};
