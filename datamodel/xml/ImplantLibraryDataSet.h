#pragma once

// The catalogue of implants: manufacturers, their brands, and the models of each brand.
//
// Two rows stand for the same thing when they have the same identifier. For a row without one the name
// decides, and for a model whose name is blank its size.

#include "datamodel/core/DataSet.h"
#include "datamodel/core/rows/XmlStoreRows.h"

namespace BrelmontDental::DataModule {

class ImplantLibraryDataSet : public DataSet {
  public:
    ImplantLibraryDataSet();
    void Clear() override;

    // Pending rows; null after Clear.
    ImplantManufacturerDataRow* NewManufacturer();
    ImplantBrandDataRow* NewBrand();
    ImplantModelDataRow* NewModel();

    // The row that stands for the same thing; null when there is none.
    ImplantManufacturerDataRow* FindManufacturer(const ImplantManufacturerDataRow& model) const;
    ImplantBrandDataRow* FindBrand(const ImplantManufacturerDataRow* manufacturer,
                                   const ImplantBrandDataRow& model) const;
    ImplantModelDataRow* FindModel(const ImplantBrandDataRow* brand, const ImplantModelDataRow& model) const;

    // These refuse what is there already.
    bool AddManufacturer(ImplantManufacturerDataRow* manufacturer);
    bool AddBrand(ImplantManufacturerDataRow* manufacturer, ImplantBrandDataRow* brand);
    bool AddModel(ImplantBrandDataRow* brand, ImplantModelDataRow* model);

    // These replace what the collection holds. False for a parent that is not in the library.
    bool GetManufacturers(DataCollection<ImplantManufacturerDataRow*>& manufacturers) const;
    bool GetBrandsOfManufacturer(const ImplantManufacturerDataRow* manufacturer,
                                 DataCollection<ImplantBrandDataRow*>& brands) const;
    bool GetModelsOfBrand(const ImplantBrandDataRow* brand,
                          DataCollection<ImplantModelDataRow*>& models) const;
    // Null for a row that is not in the library.
    ImplantManufacturerDataRow* GetManufacturerOfBrand(const ImplantBrandDataRow* brand) const;
    ImplantBrandDataRow* GetBrandOfModel(const ImplantModelDataRow* model) const;

    // Whether some models did not come with the system's own library.
    bool BrandHasUserModels(const ImplantBrandDataRow* brand) const;
    bool ManufacturerHasUserModels(const ImplantManufacturerDataRow* manufacturer) const;

  private:
    DataTableInterface<ImplantManufacturerDataRow>* m_manufacturers = nullptr;
    DataTableInterface<ImplantBrandDataRow>* m_brands = nullptr;
    DataTableInterface<ImplantModelDataRow>* m_models = nullptr;
    DataRelation* m_manufacturerBrands = nullptr;
    DataRelation* m_brandModels = nullptr;
};

}  // namespace BrelmontDental::DataModule
