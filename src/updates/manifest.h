#pragma once

#include "updates/update_failure.h"

#include <QMap>

// A package is a 7z archive laid out like the folder of the programs. For each product that it renews it
// holds "manifests/<alias>": a line with the Ed25519 signature in hex, then what was signed:
//
//     {"product": "plexa", "version": 194, "files": {
//         "Vexlor_Plexa": {"size": 7, "sha256": "9f86...", "executable": true},
//         "data/PESK/libpesk.so": {"link": "../../libproduct_pages.so"}}}
//
// What no manifest names is never run and never installed. tools/make_package makes packages.

inline const QString manifest_folder = "manifests/";
constexpr qint64 largest_manifest = 8 << 20;

struct package_file {
    qint64 size = 0;
    QByteArray sha256;
    bool is_executable = false; // its mode is 0755 then, else 0644
    QString link; // what it points to, when it is a symbolic link

    bool has_content_of(const package_file &other) const
    {
        return size == other.size && sha256 == other.sha256 && link == other.link;
    }
};

using package_files = QMap<QString, package_file>; // by their paths inside the folder

struct manifest {
    QString product;
    int version = 0;
    package_files files;

    // Fills the manifest only from a text that is signed for the key, and whose files stay inside the folder.
    update_failure read(const QByteArray &signed_text, const QByteArray &public_key);

    bool is_older_than_installed(const QString &folder) const;
};

bool is_inner_path(const QString &path); // relative, without "." and ".."
