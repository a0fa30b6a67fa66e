// The pages in the window of properties: the path, and the tree below it.

#include <libcaja-extension/caja-property-page-provider.h>

#include <algorithm>
#include <ranges>

#include "shell/caja/Providers.h"

namespace Kestrin::Caja {
namespace {

enum StoreColumn : int { ImageColumn, TextColumn, IsExpandedColumn, ColumnCount };

constexpr int margin = 12;
constexpr int smallestTreeWidth = 640;
constexpr int smallestTreeHeight = 400;
constexpr int longestTab = 20;  // in characters
// In characters. Laying out a value of megabytes would stop the window.
constexpr glong longestRow = 1024;

using Pixbuf = std::unique_ptr<GdkPixbuf, void (*)(gpointer)>;

std::vector<Pixbuf> CutImages(const DibSection& strip) {
    constexpr int size = TreeControl::imageSize;
    std::vector<Pixbuf> images;
    for (int left = 0; left + size <= strip.GetWidth(); left += size) {
        const Pixbuf opaque(gdk_pixbuf_new(GDK_COLORSPACE_RGB, FALSE, 8, size, size), g_object_unref);
        for (int y = 0; y < size; ++y) {
            const std::uint8_t* const from = strip.GetRow(y) + 3 * left;
            guchar* const to =
                gdk_pixbuf_get_pixels(opaque.get()) + y * gdk_pixbuf_get_rowstride(opaque.get());
            for (int i = 0; i < 3 * size; i += 3) std::reverse_copy(from + i, from + i + 3, to + i);
        }
        images.emplace_back(gdk_pixbuf_add_alpha(opaque.get(), TRUE, 255, 0, 255), g_object_unref);
    }
    return images;
}

std::string GetRowText(const TreeItem& item) {
    const std::string line = ToOneLine(item.text);
    if (g_utf8_strlen(line.c_str(), -1) <= longestRow) return line;
    return TakeText(g_utf8_substring(line.c_str(), 0, longestRow)) + "…";
}

void AddRows(GtkTreeStore* store, GtkTreeIter* parent, const std::vector<TreeItem>& items,
             const std::vector<Pixbuf>& images) {
    // From the last to the first: the store walks over all siblings to append a row.
    for (const TreeItem& item : items | std::views::reverse) {
        GdkPixbuf* const image = item.image < std::ssize(images) ? images[item.image].get() : nullptr;
        GtkTreeIter row;
        gtk_tree_store_insert_with_values(store, &row, parent, 0, ImageColumn, image, TextColumn,
                                          GetRowText(item).c_str(), IsExpandedColumn, item.isExpanded, -1);
        AddRows(store, &row, item.children, images);
    }
}

gboolean CollapseIfAsked(GtkTreeModel* model, GtkTreePath* path, GtkTreeIter* row, gpointer view) {
    gboolean isExpanded = FALSE;
    gtk_tree_model_get(model, row, IsExpandedColumn, &isExpanded, -1);
    if (!isExpanded) gtk_tree_view_collapse_row(GTK_TREE_VIEW(view), path);
    return FALSE;
}

void FillView(GtkTreeView* view, const TreeControl& tree) {
    g_autoptr(GtkTreeStore) store =
        gtk_tree_store_new(ColumnCount, GDK_TYPE_PIXBUF, G_TYPE_STRING, G_TYPE_BOOLEAN);
    AddRows(store, nullptr, tree.items, CutImages(tree.images));
    gtk_tree_view_set_model(view, GTK_TREE_MODEL(store));
    // All at once: expanding rows one by one takes time by the square of their number.
    gtk_tree_view_expand_all(view);
    gtk_tree_model_foreach(GTK_TREE_MODEL(store), CollapseIfAsked, view);
}

GtkWidget* MakeTreeView(const ComPtr<IPropertyPage>& page) {
    GtkTreeViewColumn* const column = gtk_tree_view_column_new();
    const auto addCell = [column](GtkCellRenderer* cell, const char* attribute, StoreColumn source) {
        gtk_tree_view_column_pack_start(column, cell, source == TextColumn);
        gtk_tree_view_column_add_attribute(column, cell, attribute, source);
    };
    addCell(gtk_cell_renderer_pixbuf_new(), "pixbuf", ImageColumn);
    addCell(gtk_cell_renderer_text_new(), "text", TextColumn);

    GtkTreeView* const view = GTK_TREE_VIEW(gtk_tree_view_new());
    gtk_tree_view_append_column(view, column);
    gtk_tree_view_set_headers_visible(view, FALSE);
    gtk_tree_view_set_enable_tree_lines(view, TRUE);
    Connect(view, "map", [view, page] {
        if (!gtk_tree_view_get_model(view)) FillView(view, page->GetTree());
    });
    return GTK_WIDGET(view);
}

GtkWidget* MakePage(const ComPtr<IPropertyPage>& page) {
    GtkWidget* const path = gtk_label_new(TakeText(g_filename_display_name(page->GetPath().c_str())).c_str());
    g_object_set(path, "ellipsize", PANGO_ELLIPSIZE_MIDDLE, "max-width-chars", 1, "xalign", 0.0, nullptr);

    GtkWidget* const scroller = gtk_scrolled_window_new(nullptr, nullptr);
    g_object_set(scroller, "shadow-type", GTK_SHADOW_IN, "min-content-width", smallestTreeWidth,
                 "min-content-height", smallestTreeHeight, nullptr);
    gtk_container_add(GTK_CONTAINER(scroller), MakeTreeView(page));

    GtkWidget* const box = gtk_box_new(GTK_ORIENTATION_VERTICAL, margin / 2);
    gtk_container_set_border_width(GTK_CONTAINER(box), margin);
    gtk_box_pack_start(GTK_BOX(box), path, FALSE, FALSE, 0);
    gtk_box_pack_start(GTK_BOX(box), scroller, TRUE, TRUE, 0);
    gtk_widget_show_all(box);
    return box;
}

void LetTabsScroll(GtkWidget* tab, GtkWidget*, gpointer) {
    GtkWidget* const notebook = gtk_widget_get_parent(tab);
    if (GTK_IS_NOTEBOOK(notebook)) gtk_notebook_set_scrollable(GTK_NOTEBOOK(notebook), TRUE);
}

// Files are often named after their UIDs, and there may be a hundred: side by side, their tabs would make the
// window wider than any screen.
GtkWidget* MakeTab(const std::string& title) {
    GtkWidget* const tab = gtk_label_new(title.c_str());
    if (g_utf8_strlen(title.c_str(), -1) > longestTab)
        g_object_set(tab, "ellipsize", PANGO_ELLIPSIZE_MIDDLE, "width-chars", longestTab, nullptr);
    g_signal_connect(tab, "parent-set", G_CALLBACK(LetTabsScroll), nullptr);
    return tab;
}

GList* GetPages(CajaPropertyPageProvider*, GList* files) {
    GList* pages = nullptr;
    for (const ComPtr<IPropertyPage>& page : GetExtension().GetPages(GetLocalPaths(files))) {
        pages = g_list_append(pages,
                              caja_property_page_new("Kestrin", MakeTab(page->GetTitle()), MakePage(page)));
    }
    return pages;
}

}  // namespace

void InitPropertyPageProvider(gpointer table, gpointer) {
    static_cast<CajaPropertyPageProviderIface*>(table)->get_pages = GetPages;
}

}  // namespace Kestrin::Caja
