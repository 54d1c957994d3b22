/*
 * Creates a replica, or edits the one whose id is in the route. An existing replica is read first,
 * and the fields are mounted only when it has arrived, since they take their starting values from
 * it once. Saving writes the record, then deletes the media files it no longer uses, refreshes the
 * store and goes back. What the registry holds is tracked apart from what the user has picked, so
 * a save that fails halfway can be repeated.
 */
import type { StackScreenProps } from '@react-navigation/stack';
import { useEffect, useState } from 'react';
import { TextInput } from 'react-native';
import { logError } from '#/core/diagnostics/log';
import type { StackParams } from '#/core/navigation/routes';
import { MAX_TEXT } from '#/equipment/registry/payload';
import { create, get, type Marcadora, update } from '#/equipment/registry/repository';
import { refresh } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { Segmented } from '#/ui/controls/choices';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { AuthField } from '#/ui/fields/AuthField';
import { fieldStyle } from '#/ui/fields/fieldStyle';
import { useWriting } from '#/ui/hooks/useWriting';
import { LogScaffold } from '#/ui/page/LogScaffold';
import { themed, tokens } from '#/ui/theme';
import { MediaField } from './MediaField';
import { deleteMedia, type PickedMedia, pickInvoiceDocument, pickInvoicePhoto } from './media';

type Props = StackScreenProps<StackParams, 'MarcadoraForm'>;

export function MarcadoraForm({ route, navigation }: Props) {
  const lang = useLang();
  const id = route.params?.id;
  const [replica, setReplica] = useState<Marcadora | null>(null);
  // The flag drops an answer that arrives after the screen has closed or the id has changed.
  // Without an id nothing is read, and the form starts empty.
  useEffect(() => {
    if (!id) return;
    let closed = false;
    get(id).then(
      (found) => {
        if (!closed) setReplica(found);
      },
      (error) => logError('equipment.form.load', error),
    );
    return () => {
      closed = true;
    };
  }, [id]);

  // Comparing ids, and not just testing for a replica, keeps the loader up when the id changes
  // while the previous replica is still in the state. The key then mounts Details afresh, so no
  // field keeps a value from the other replica.
  return (
    <LogScaffold title={t(lang, id ? 'equipment.edit_title' : 'equipment.new_title')}>
      {id && replica?.id !== id ? (
        <OpsLoader size={56} label={t(lang, 'common.loading')} style={s.loader} />
      ) : (
        <Details key={id} replica={id ? replica : null} onSaved={() => navigation.isFocused() && navigation.goBack()} />
      )}
    </LogScaffold>
  );
}

/**
 * This picker and the gallery serve the photo field as well as the invoice, despite the name of
 * the function they call. The document picker is offered for the invoice alone.
 */
const camera = { label: 'equipment.media_camera', pick: () => pickInvoicePhoto('camera') } as const;
const gallery = { label: 'equipment.media_gallery', pick: () => pickInvoicePhoto('library') } as const;
const file = { label: 'equipment.media_document', pick: pickInvoiceDocument } as const;

function Details({ replica, onSaved }: { replica: Marcadora | null; onSaved: () => void }) {
  const lang = useLang();
  // Held as a plain string, as Segmented hands it back; save narrows it to the two kinds.
  const [kind, setKind] = useState<string>(replica?.kind ?? 'primary');
  const [name, setName] = useState(replica?.name ?? '');
  const [brand, setBrand] = useState(replica?.brand ?? '');
  const [notes, setNotes] = useState(replica?.notes ?? '');
  // What the registry holds as far as this form knows: the id, null until the replica is created,
  // and the two files on record. Picking a file doesn't touch it, only a successful write does.
  const [stored, setStored] = useState({
    id: replica?.id ?? null,
    photoUri: replica?.photoUri ?? null,
    invoiceUri: replica?.invoiceUri ?? null,
  });
  const [photo, setPhoto] = useState<PickedMedia | null>(
    stored.photoUri ? { uri: stored.photoUri, kind: 'image' } : null,
  );
  // An invoice on record without a kind is taken for an image.
  const [invoice, setInvoice] = useState<PickedMedia | null>(
    stored.invoiceUri ? { uri: stored.invoiceUri, kind: replica?.invoiceKind ?? 'image' } : null,
  );
  // Each picker has its own busy flag, the first item of the pair, so preparing a photo doesn't
  // mark the invoice as busy. The save button waits for both.
  const pickingPhoto = useWriting('equipment.form.photo');
  const pickingInvoice = useWriting('equipment.form.invoice');
  const [saving, write] = useWriting('equipment.form.save');

  const save = async () => {
    const files = { photoUri: photo?.uri ?? null, invoiceUri: invoice?.uri ?? null };
    // Blank texts are treated differently: a name of spaces becomes an empty string, while notes
    // of spaces become null. A removed invoice sets its address and its kind to null together.
    const details = {
      ...files,
      kind: kind === 'secondary' ? ('secondary' as const) : ('primary' as const),
      name: name.trim(),
      brand: brand.trim(),
      notes: notes.trim() || null,
      invoiceKind: invoice?.kind ?? null,
    };
    // Taken from stored and not from the replica prop, which stays null after a new replica has
    // been created here.
    let { id } = stored;
    if (id) await update(id, details);
    else id = (await create(details)).id;
    // From here on the replica exists: should a later step fail, the next save changes it instead of making another.
    setStored({ id, ...files });
    // setStored doesn't change the stored of this running call, so this still compares with the
    // old address. With a.webp on record and b.webp picked, a.webp is deleted; with the photo
    // untouched the two are equal and nothing is. Deleting waits for the write, because until then
    // the registry still names the old file.
    if (stored.photoUri !== files.photoUri) await deleteMedia(stored.photoUri);
    if (stored.invoiceUri !== files.invoiceUri) await deleteMedia(stored.invoiceUri);
    // The store is read again before leaving, so the screen behind finds the saved values.
    await refresh();
    onSaved();
  };

  // Both media fields get the address on record besides the current pick, so that a stored file
  // can be told from one picked just now. They are disabled during a save.
  return (
    <>
      <SectionHeader label={t(lang, 'equipment.kind')} style={s.first} />
      <Segmented
        options={[
          { value: 'primary', label: t(lang, 'equipment.kind_primary') },
          { value: 'secondary', label: t(lang, 'equipment.kind_secondary') },
        ]}
        value={kind}
        onChange={setKind}
      />
      <AuthField
        label={t(lang, 'equipment.name')}
        placeholder={t(lang, 'equipment.name_ph')}
        autoCapitalize="characters"
        value={name}
        onChange={setName}
      />
      <AuthField
        label={t(lang, 'equipment.brand')}
        placeholder={t(lang, 'equipment.brand_ph')}
        autoCapitalize="words"
        value={brand}
        onChange={setBrand}
      />

      <SectionHeader label={t(lang, 'equipment.media_section')} />
      <MediaField
        label={t(lang, 'equipment.photo')}
        media={photo}
        stored={stored.photoUri}
        onChange={setPhoto}
        pickers={[camera, gallery]}
        picking={pickingPhoto}
        disabled={saving}
      />
      <MediaField
        label={t(lang, 'equipment.invoice')}
        media={invoice}
        stored={stored.invoiceUri}
        onChange={setInvoice}
        pickers={[camera, gallery, file]}
        picking={pickingInvoice}
        disabled={saving}
      />

      <SectionHeader label={t(lang, 'equipment.notes')} />
      <TextInput
        accessibilityLabel={t(lang, 'equipment.notes')}
        multiline
        numberOfLines={3}
        maxLength={MAX_TEXT}
        value={notes}
        onChangeText={setNotes}
        placeholder={t(lang, 'equipment.notes_ph')}
        placeholderTextColor={tokens.color.faint}
        style={[fieldStyle.control, s.notes]}
      />
      <Button
        label={t(lang, 'equipment.save')}
        // A photo that is still being prepared would be left out.
        disabled={saving || pickingPhoto[0] || pickingInvoice[0]}
        onPress={() => write(save)}
      />
    </>
  );
}

const s = themed(() => ({
  loader: { alignSelf: 'center', marginTop: 80 },
  first: { marginTop: 4 },
  notes: { minHeight: 72, marginBottom: 22, textAlignVertical: 'top' },
}));
