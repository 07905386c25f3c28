/** The machines of a brand: those that hold its goods, and the one that it stands around for some weeks. */
import type { deviceApi } from '@/api/modules/device'
import { deviceRecord } from '../../devices/device-goods'
import type { Device } from '../../products/devices'
import { IN_MALL } from '../../products/products'
import { answers, defineFamily, listPage } from '../../family'

export default defineFamily({
  routes: {
    'GET /devices': answers<typeof deviceApi.getDeviceList>(({ db, input, now }) =>
      listPage(
        db,
        `SELECT d.* FROM device d
        WHERE :brandId IN (0, d.brand_id)
          OR EXISTS (SELECT 1 FROM device_stock s JOIN product p ON p.id = s.product_id
            WHERE s.device_id = d.id AND p.brand_id = :brandId AND p.${IN_MALL})
          OR EXISTS (SELECT 1 FROM popup_store o WHERE o.id = d.id AND o.brand_id = :brandId AND o.starts_at <= :now AND o.ends_at > :now)
        ORDER BY d.id`,
        { brandId: input.integer('brand_id', 0, 0), now },
        input.page(20),
        (device: Device) => deviceRecord(db, device),
      ),
    ),
  },
})
