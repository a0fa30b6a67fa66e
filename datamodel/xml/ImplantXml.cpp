#include "datamodel/xml/ImplantXml.h"

#include <cmath>

#include "datamodel/values/DumpText.h"
#include "datamodel/values/Numbers.h"
#include "datamodel/values/Paths.h"
#include "datamodel/xml/ImplantLibraryDataSet.h"
#include "datamodel/xml/XmlElement.h"
#include "datamodel/xml/XmlFields.h"

namespace BrelmontDental::DataModule::DataAdapterModule::XmlCodecModule {
namespace {

constexpr const char* libraryType = "implantlibrary";
constexpr const char* libraryVersion = "1.0";
constexpr const char* manufacturerElement = "manufacturer";
constexpr const char* brandElement = "brand";
constexpr const char* modelElement = "implant";

template <class Value>
std::string ToText(const Value& value) {
    if constexpr (std::is_same_v<Value, NumberDataType<double>>)
        return FormatDouble(value.GetValue());
    else
        return EscapeXmlText(GetXmlValueText(value));
}

// A text without a number leaves the value empty, and so does an empty identifier.
template <class Value>
void FromText(const std::string& text, Value& value) {
    double number = 0;
    if constexpr (std::is_same_v<Value, NumberDataType<double>>) {
        if (ParseDouble(text, number)) value.SetValue(number);
    } else if constexpr (std::is_same_v<Value, NumberDataType<unsigned char>>) {
        // Of a colour above 255 the low bits count.
        if (ParseDouble(text, number) && std::abs(number) < 1e9)
            value.SetValue(static_cast<unsigned char>(static_cast<int>(number)));
    } else if constexpr (std::is_same_v<Value, WStringDataType>) {
        value.SetText(text);
    } else if constexpr (std::is_same_v<Value, StringDataType>) {
        if (!text.empty()) value.SetValue(text);
    }
}

template <class Row>
VornexTiXmlElement WriteRow(const VornexTiXmlElement& parent, const char* name, const Row& row) {
    const VornexTiXmlElement element = parent.NewChild(name);
    Row::VisitMembers([&](auto member, RowAttribute attribute) {
        if (attribute.key.empty() || (row.*member).IsEmpty()) return;
        element.SetAttribute(std::string(attribute.key), ToText(row.*member));
    });
    return element;
}

template <class Row>
void ReadRow(const VornexTiXmlElement& element, Row& row) {
    row.Clear(true);
    Row::VisitMembers([&](auto member, RowAttribute attribute) {
        std::string text;
        if (element.GetAttribute(std::string(attribute.key), text)) FromText(text, row.*member);
    });
}

void ReadModel(const VornexTiXmlElement& element, bool isSystem, ImplantModelDataRow& model) {
    ReadRow(element, model);
    for (NumberDataType<double>* size : {&model.UpperDiameter, &model.LowerDiameter, &model.Length})
        if (size->HasValue(-1)) size->Clear();
    for (NumberDataType<double>* scale : {&model.ScaleX, &model.ScaleY, &model.ScaleZ})
        if (scale->IsEmpty()) scale->SetValue(0);
    if (model.Version.IsEmpty()) model.Version.SetText("0");
    if (model.Status.IsEmpty()) model.Status.SetText("new");
    model.IsSystem.SetValue(isSystem);
}

// Adds the model with its brand and manufacturer. The pointers are to the rows of the library afterwards.
bool AddToLibrary(ImplantLibraryDataSet& library, ImplantManufacturerDataRow*& manufacturer,
                  ImplantBrandDataRow*& brand, ImplantModelDataRow* model) {
    if (!manufacturer->GetTable()) {
        ImplantManufacturerDataRow* const found = library.FindManufacturer(*manufacturer);
        if (!found && !library.AddManufacturer(manufacturer)) return false;
        if (found) manufacturer = found;
    }
    if (!brand->GetTable()) {
        ImplantBrandDataRow* const found = library.FindBrand(manufacturer, *brand);
        if (!found && !library.AddBrand(manufacturer, brand)) return false;
        if (found) brand = found;
    }
    return library.AddModel(brand, model);
}

bool ReadManufacturer(const VornexTiXmlElement& element, bool isSystem, ImplantLibraryDataSet& library) {
    ImplantManufacturerDataRow* manufacturer = library.NewManufacturer();
    if (!manufacturer) return false;
    ReadRow(element, *manufacturer);
    for (VornexTiXmlElement child = element.NextChild(); child; child = element.NextChild(child)) {
        if (child.GetName() != brandElement) continue;
        ImplantBrandDataRow* brand = library.NewBrand();
        ReadRow(child, *brand);
        for (VornexTiXmlElement implant = child.NextChild(); implant; implant = child.NextChild(implant)) {
            if (implant.GetName() != modelElement) continue;
            ImplantModelDataRow* const model = library.NewModel();
            ReadModel(implant, isSystem, *model);
            if (!AddToLibrary(library, manufacturer, brand, model)) return false;
        }
    }
    return true;
}

bool IsLibrary(const VornexTiXmlElement& root) {
    if (root.GetName() == "implantfile") return true;  // older files
    return root.GetName() == GetXmlTypeName(XmlElementType::Vornex) &&
           root.GetAttribute("type") == libraryType && root.GetAttribute("version") == libraryVersion;
}

bool IsSystemLibrary(const VornexTiXmlElement& root) {
    int flag = 0;
    return StringToInt(root.GetAttribute("issystem"), flag) && flag > 0;
}

bool ReadLibrary(const VornexTiXmlElement& root, ImplantLibraryDataSet& library) {
    if (!IsLibrary(root)) return false;
    const bool isSystem = IsSystemLibrary(root);
    for (VornexTiXmlElement child = root.NextChild(); child; child = root.NextChild(child))
        if (child.GetName() == manufacturerElement && !ReadManufacturer(child, isSystem, library))
            return false;
    return true;
}

void WriteManufacturer(const ImplantLibraryDataSet& library, const ImplantManufacturerDataRow& manufacturer,
                       const VornexTiXmlElement& root) {
    const VornexTiXmlElement element = WriteRow(root, manufacturerElement, manufacturer);
    DataCollection<ImplantBrandDataRow*> brands;
    library.GetBrandsOfManufacturer(&manufacturer, brands);
    for (const ImplantBrandDataRow* brand : brands) {
        const VornexTiXmlElement brandList = WriteRow(element, brandElement, *brand);
        DataCollection<ImplantModelDataRow*> models;
        library.GetModelsOfBrand(brand, models);
        for (const ImplantModelDataRow* model : models)
            if (!model->IsSystem.GetValue()) WriteRow(brandList, modelElement, *model);
    }
}

}  // namespace

bool ImplantXmlDataAdapter::FillDataSet(DataSet& dataSet) {
    auto* const library = dynamic_cast<ImplantLibraryDataSet*>(&dataSet);
    const FillingScope filling(dataSet);
    const bool filled = library && ReadLibrary(VornexTiXmlDocument(m_path).GetRoot(), *library);
    if (!filled) dataSet.ClearRows();
    return filled;
}

bool ImplantXmlDataAdapter::Update(DataSet& dataSet) {
    const auto* const library = dynamic_cast<const ImplantLibraryDataSet*>(&dataSet);
    DataCollection<ImplantManufacturerDataRow*> manufacturers;
    if (!library || !library->GetManufacturers(manufacturers)) return false;
    if (IsSystemLibrary(VornexTiXmlDocument(m_path).GetRoot())) return false;

    const VornexTiXmlDocument document(libraryType, libraryVersion, {});
    for (const ImplantManufacturerDataRow* manufacturer : manufacturers)
        if (library->ManufacturerHasUserModels(manufacturer))
            WriteManufacturer(*library, *manufacturer, document.GetRoot());
    return SaveXmlDocumentAs(document, m_path);
}

bool ImplantXmlDataAdapter::UpdateRow(DataRow& row) {
    const auto* const model = dynamic_cast<const ImplantModelDataRow*>(&row);
    const auto* const source = dynamic_cast<const ImplantLibraryDataSet*>(GetOwningDataSet(&row));
    if (!model || !source || model->IsSystem.GetValue()) return false;
    const ImplantBrandDataRow* const sourceBrand = source->GetBrandOfModel(model);

    ImplantLibraryDataSet library;
    if (IsFile(m_path) && !FillDataSet(library)) return false;
    ImplantManufacturerDataRow* manufacturer = library.NewManufacturer();
    ImplantBrandDataRow* brand = library.NewBrand();
    ImplantModelDataRow* const newModel = library.NewModel();
    manufacturer->CopyFrom(*source->GetManufacturerOfBrand(sourceBrand));
    brand->CopyFrom(*sourceBrand);
    newModel->CopyFrom(*model);
    if (!AddToLibrary(library, manufacturer, brand, newModel)) {
        ImplantModelDataRow* const existing = library.FindModel(brand, *model);
        if (!existing) return false;
        existing->CopyFrom(*model);
    }
    return Update(library);
}

}  // namespace BrelmontDental::DataModule::DataAdapterModule::XmlCodecModule
