#include "KU/DocumentStyles.h"

#include "tqu/Interface.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KUxDocumentStyles, TQuIDed)

static constexpr JAxGUID kStyles = JAxGUID::FromName("KUxDocumentStyles");

class KUxDocumentStyles::Entry : public TQuInterface
{
public:
    explicit Entry(KUxDocumentStyles& styles)
        : TQuInterface(*styles.GetSegment()->GetDatabase(), kStyles), m_styles(styles)
    {
    }

    KUxDocumentStyles& GetStyles() const { return m_styles; }

private:
    KUxDocumentStyles& m_styles;
};

KUxDocumentStyles::KUxDocumentStyles() : m_entry(std::make_unique<Entry>(*this)) {}

KUxDocumentStyles::~KUxDocumentStyles() = default;

void KUxDocumentStyles::OnErased()
{
    m_entry = nullptr;
}

void KUxDocumentStyles::OnRestored()
{
    m_entry = std::make_unique<Entry>(*this);
}

TQuRef<KUxDocumentStyles> KUxDocumentStyles::Of(const TQuDatabase& database)
{
    const auto* entry = database.Interfaces().Find<Entry>(kStyles);
    return entry ? TQuRef<KUxDocumentStyles>(&entry->GetStyles()) : nullptr;
}

KUxDocumentStyles& KUxDocumentStyles::Need(TQuDatabase& database)
{
    const TQuRef<KUxDocumentStyles> styles = Of(database);
    return styles ? *styles : *TQuNew<KUxDocumentStyles>(database.MainSegment());
}
