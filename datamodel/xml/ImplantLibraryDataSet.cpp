#include "datamodel/xml/ImplantLibraryDataSet.h"

#include <algorithm>

namespace BrelmontDental::DataModule {
namespace {

bool HasSameSize(const ImplantModelDataRow& a, const ImplantModelDataRow& b) {
    return a.UpperDiameter.IsEqual(b.UpperDiameter) && a.LowerDiameter.IsEqual(b.LowerDiameter) &&
           a.Length.IsEqual(b.Length);
}

template <class Row>
bool IsSame(const Row& a, const Row& b) {
    if (!a.Id.IsEmpty()) return a.Id.IsEqual(b.Id);
    if constexpr (std::is_same_v<Row, ImplantModelDataRow>) {
        if (!a.Name.IsEmpty() && a.Name.IsBlank()) return HasSameSize(a, b);
    }
    return a.Name.IsEqual(b.Name);
}

template <class Row, class Rows>
Row* FindSame(const Rows& rows, const Row& model) {
    for (DataRow* row : rows)
        if (IsSame(model, static_cast<const Row&>(*row))) return static_cast<Row*>(row);
    return nullptr;
}

}  // namespace

ImplantLibraryDataSet::ImplantLibraryDataSet() : DataSet(Kind::ImplantLibrary) {
    constexpr auto oneToMany = DataRelation::Kind::OneToMany;
    m_manufacturers = AddTable<DataTableInterface<ImplantManufacturerDataRow>>("Manufacturers");
    m_brands = AddTable<DataTableInterface<ImplantBrandDataRow>>("Brands");
    m_models = AddTable<DataTableInterface<ImplantModelDataRow>>("Models");
    m_manufacturerBrands = AddRelation(m_manufacturers, m_brands, oneToMany);
    m_brandModels = AddRelation(m_brands, m_models, oneToMany);
}

void ImplantLibraryDataSet::Clear() {
    m_manufacturers = nullptr;
    m_brands = nullptr;
    m_models = nullptr;
    m_manufacturerBrands = m_brandModels = nullptr;
    DataSet::Clear();
}

ImplantManufacturerDataRow* ImplantLibraryDataSet::NewManufacturer() {
    return m_manufacturers ? m_manufacturers->NewRow() : nullptr;
}

ImplantBrandDataRow* ImplantLibraryDataSet::NewBrand() { return m_brands ? m_brands->NewRow() : nullptr; }

ImplantModelDataRow* ImplantLibraryDataSet::NewModel() { return m_models ? m_models->NewRow() : nullptr; }

ImplantManufacturerDataRow* ImplantLibraryDataSet::FindManufacturer(
    const ImplantManufacturerDataRow& model) const {
    return m_manufacturers ? FindSame(*m_manufacturers, model) : nullptr;
}

ImplantBrandDataRow* ImplantLibraryDataSet::FindBrand(const ImplantManufacturerDataRow* manufacturer,
                                                      const ImplantBrandDataRow& model) const {
    return m_manufacturerBrands ? FindSame(m_manufacturerBrands->Children(manufacturer), model) : nullptr;
}

ImplantModelDataRow* ImplantLibraryDataSet::FindModel(const ImplantBrandDataRow* brand,
                                                      const ImplantModelDataRow& model) const {
    return m_brandModels ? FindSame(m_brandModels->Children(brand), model) : nullptr;
}

bool ImplantLibraryDataSet::AddManufacturer(ImplantManufacturerDataRow* manufacturer) {
    return manufacturer && m_manufacturers && !FindManufacturer(*manufacturer) &&
           m_manufacturers->AddRow(manufacturer, IsFilling());
}

bool ImplantLibraryDataSet::AddBrand(ImplantManufacturerDataRow* manufacturer, ImplantBrandDataRow* brand) {
    return brand && !FindBrand(manufacturer, *brand) &&
           AddChild(m_brands, m_manufacturerBrands, manufacturer, brand);
}

bool ImplantLibraryDataSet::AddModel(ImplantBrandDataRow* brand, ImplantModelDataRow* model) {
    return model && !FindModel(brand, *model) && AddChild(m_models, m_brandModels, brand, model);
}

bool ImplantLibraryDataSet::GetManufacturers(
    DataCollection<ImplantManufacturerDataRow*>& manufacturers) const {
    manufacturers.Clear();
    if (m_manufacturers) m_manufacturers->GetRows(manufacturers);
    return m_manufacturers != nullptr;
}

bool ImplantLibraryDataSet::GetBrandsOfManufacturer(const ImplantManufacturerDataRow* manufacturer,
                                                    DataCollection<ImplantBrandDataRow*>& brands) const {
    brands.Clear();
    return m_manufacturerBrands && m_manufacturerBrands->GetChildren(manufacturer, brands);
}

bool ImplantLibraryDataSet::GetModelsOfBrand(const ImplantBrandDataRow* brand,
                                             DataCollection<ImplantModelDataRow*>& models) const {
    models.Clear();
    return m_brandModels && m_brandModels->GetChildren(brand, models);
}

ImplantManufacturerDataRow* ImplantLibraryDataSet::GetManufacturerOfBrand(
    const ImplantBrandDataRow* brand) const {
    DataRow* const parent = m_manufacturerBrands ? m_manufacturerBrands->GetParent(brand) : nullptr;
    return static_cast<ImplantManufacturerDataRow*>(parent);
}

ImplantBrandDataRow* ImplantLibraryDataSet::GetBrandOfModel(const ImplantModelDataRow* model) const {
    DataRow* const parent = m_brandModels ? m_brandModels->GetParent(model) : nullptr;
    return static_cast<ImplantBrandDataRow*>(parent);
}

bool ImplantLibraryDataSet::BrandHasUserModels(const ImplantBrandDataRow* brand) const {
    DataCollection<ImplantModelDataRow*> models;
    GetModelsOfBrand(brand, models);
    return std::any_of(models.begin(), models.end(),
                       [](const ImplantModelDataRow* model) { return !model->IsSystem.GetValue(); });
}

bool ImplantLibraryDataSet::ManufacturerHasUserModels(const ImplantManufacturerDataRow* manufacturer) const {
    DataCollection<ImplantBrandDataRow*> brands;
    GetBrandsOfManufacturer(manufacturer, brands);
    return std::any_of(brands.begin(), brands.end(),
                       [this](const ImplantBrandDataRow* brand) { return BrandHasUserModels(brand); });
}

}  // namespace BrelmontDental::DataModule
