#pragma once

// The content of a transfer request: the transfer, the patient's rows, the instances and the destination.

#include "datamodel/xml/TransferDataSet.h"
#include "datamodel/xml/XmlElement.h"

namespace BrelmontDental::DataModule::DataAdapterModule {

// The transfer must be in a queue with everything that belongs to it. False when something is missing.
bool WriteXmlTransferDocument(const TransferDataRow& transfer, const VornexTiXmlElement& root);

// Writes only the state of a transfer into its request.
bool ReplaceXmlTransfer(const TransferDataRow& transfer, const VornexTiXmlElement& root);

// Fills the two pending rows and adds them to the queue with what belongs to them. False for a destination of
// another kind than the row, and when the queue refuses the transfer.
bool ReadXmlTransferDocument(const VornexTiXmlElement& root, TransferDataSet& dataSet,
                             TransferDataRow& transfer, DestinationDataRow& destination,
                             bool firstInstanceOnly = false);

}  // namespace BrelmontDental::DataModule::DataAdapterModule
